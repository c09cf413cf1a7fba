#include "game/match/crew/replay/VirtualCameraManager.h"

#include "engine/animation/Animator.h"
#include "engine/base/Format.h"
#include "game/foundation/basics/Core.h"
#include "game/match/crew/DisplayTimer.h"
#include "game/pitch/footballer/SoccerPlayer.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball {

namespace {

const Register<VirtualCameraManager> kVirtualCameraManager;
constexpr int kCornerShot = 2;  // index of the first shot from the corner; the last shot only glides on from there

}  // namespace

void VirtualCameraManager::Standing::Describe(Type<Standing>& type) {
    type.Fields<&Standing::id, &Standing::camera, &Standing::blend>();
}

void VirtualCameraManager::Describe(Type<VirtualCameraManager>& type) {
    type.Fields<&VirtualCameraManager::standing, &VirtualCameraManager::ownGoal, &VirtualCameraManager::feelings,
                &VirtualCameraManager::goalShots>();
}

// ---- Play ----

/// Any other camera returns to the follow camera: gradually from a standing camera, otherwise with a cut.
bool VirtualCameraManager::Film(int camera) {
    constexpr float kBlendTime = 0.6f;
    CameraBrain* brain = CameraBrain::Main(GetWorld());
    if (!brain) return false;
    const auto found = std::ranges::find(standing, camera, &Standing::id);
    if (found != standing.end()) {
        brain->Show(found->camera, found->blend);
        return true;
    }
    const bool isStanding =
        std::ranges::any_of(standing, [&](const Standing& each) { return each.camera == brain->Shown(); });
    if (brain->Shown()) brain->Show(nullptr, isStanding ? kBlendTime : 0);
    return false;
}

// ---- Goals ----

void VirtualCameraManager::Goal(const GoalNotice& notice) {
    if (!notice.isShootout) goal = Celebration{.at = GetWorld().clock.Time(), .isOwn = notice.isOwnGoal};
}

void VirtualCameraManager::FilmGoal(SoccerPlayer& scorer, bool isOwn) {
    CameraBrain* brain = CameraBrain::Main(GetWorld());
    if (!brain || !goal) return;
    const bool defendsLeft = scorer.ParentTeam()->fieldSide == FieldSide::Left;
    goal->scorer = &scorer;
    goal->mirror = Vec3(defendsLeft != isOwn ? 1 : -1, 1, scorer.Position().z < 0 ? 1 : -1);
    goal->firstId = isOwn         ? defendsLeft ? Core::VirtualCameraOwnGoalLeft : Core::VirtualCameraOwnGoalRight
                    : defendsLeft ? Core::VirtualCameraGoalInitLeft
                                  : Core::VirtualCameraGoalInitRight;
    isOwn ? FilmOwnGoal(*brain) : FilmScorer();
    FollowShots();
}

void VirtualCameraManager::FilmOwnGoal(CameraBrain& brain) {
    constexpr Vec3 kOffset{-25, 5, -8};
    ownGoal->lookAt = &goal->scorer->GetObject();
    ownGoal->GetObject().SetPosition(Flat(goal->scorer->Position()) + Mirrored(kOffset));
    brain.Show(ownGoal);
}

/// Three views of the scorer: from far behind him, from the front while he runs, and from the corner where he
/// celebrates. He is never in the lower left of the screen, where the banner shows his name.
void VirtualCameraManager::FilmScorer() {
    constexpr Vec3 kBehindOffset{-82, 9, 0}, kRunOffset{-10, 2.8f, -21}, kCornerPosition{90, 2.4f, -62},
        kCornerEndPosition{86.5f, 2.8f, -56.5f};
    constexpr Vec3 kLookOffset{1.6f, 2.8f, 1.6f};
    Object& scorer = goal->scorer->GetObject();
    const std::vector<Shot>& shots = goalShots->shots;
    for (const Shot& shot : shots) shot.camera->lookAt = &scorer;
    shots[0].camera->GetObject().SetPosition(Flat(scorer.Position()) + Mirrored(kBehindOffset));
    shots[1].camera->follow = &scorer;
    shots[1].camera->followOffset = Mirrored(kRunOffset);
    const Vec3 forward = -Normalized(Flat(Mirrored(kRunOffset)));
    shots[1].camera->lookOffset = Vec3(-forward.z, 1, forward.x) * kLookOffset;
    shots[2].camera->GetObject().SetPosition(Mirrored(kCornerPosition));
    shots[3].camera->GetObject().SetPosition(Mirrored(kCornerEndPosition));
    goalShots->Play();
}

Vec3 VirtualCameraManager::Mirrored(Vec3 position) const { return position * goal->mirror; }

std::vector<Vec3> VirtualCameraManager::GoalCameras() {
    std::vector<Vec3> positions;
    if (!goal || !goal->scorer || goal->isOwn) return positions;
    for (const Shot& shot : goalShots->shots) positions.push_back(shot.camera->Eye());
    return positions;
}

/// Cuts to the corner once the scorer celebrates, but shows the previous shot for a moment first.
void VirtualCameraManager::Update() {
    constexpr double kMinShotTime = 0.7;
    if (!goal || !goal->scorer || goal->isOwn) return;
    const Animator* animator = goal->scorer->GetObject().Get<Animator>();
    const bool isCelebrating = animator && animator->GetBool("celebration");
    const bool canCut = GetWorld().clock.Time() - goal->lastCut >= kMinShotTime;
    while (isCelebrating && canCut && goalShots->IsPlaying() && ShownShot() < kCornerShot) goalShots->Next();
    FollowShots();
}

int VirtualCameraManager::ShownShot() const {
    const VirtualCamera* activeCamera = CameraBrain::Main(GetWorld())->Shown();
    const auto& shots = goalShots->shots;
    const auto found = std::ranges::find(shots, activeCamera, [](const Shot& shot) { return shot.camera.Get(); });
    return found == shots.end() ? 0 : std::min(int(found - shots.begin()), kCornerShot);
}

/// Reports each camera through DisplayRecord when it takes over.
void VirtualCameraManager::FollowShots() {
    const int id = goal->firstId + ShownShot();
    if (std::ranges::count(goal->used, id)) return;
    goal->used.push_back(id);
    goal->lastCut = GetWorld().clock.Time();
    DisplayRecord::began.Raise(Format("goal-{0}", id));
}

void VirtualCameraManager::HideGoal() {
    if (!goal) return;
    std::string cameras;
    for (const int id : goal->used) cameras += Format(cameras.empty() ? "{0}" : "+{0}", id);
    const double now = GetWorld().clock.Time();
    DisplayRecord::ended.Raise({.what = "goal",
                                .at = goal->at,
                                .seconds = now - goal->at,
                                .byTap = DisplayTimer::IsTapped(GetWorld()),
                                .details = Format("kind={0} cameras={1}", goal->isOwn ? "own" : "goal", cameras)});
    goal.reset();
}

void VirtualCameraManager::FilmReaction(SoccerPlayer& footballer, float distance) {
    constexpr float kHeight = 3.2f, kBlendTime = 0.9f;
    CameraBrain* brain = CameraBrain::Main(GetWorld());
    if (!brain) return;
    feelings->lookAt = &footballer.GetObject();
    feelings->GetObject().SetPosition(Flat(footballer.Position() + footballer.Forward() * distance) + kUp * kHeight);
    brain->Show(feelings, kBlendTime);
}

/// True while a goal is shown, for nine seconds at most, because a celebration may never end.
bool VirtualCameraManager::IsShowing() {
    constexpr double kMaxDuration = 9;
    return goal && GetWorld().clock.Time() - goal->at < kMaxDuration;
}

}  // namespace Corvane::KeldarFootball
