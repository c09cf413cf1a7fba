#include "game/debug/ReplayManagerAiTest.h"

#include "engine/device/Input.h"
#include "engine/scene/Camera.h"
#include "game/ai/AiTestTeam.h"
#include "game/debug/AiTest.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball {

namespace {
const Register<ReplayObjectAiTest> kObject;
const Register<ReplayManagerAiTest> kManager;

/// The place of the newest frame in a list that is written round and round.
template <class T>
T& NextOf(std::vector<T>& frames, size_t& oldest) {
    if (frames.size() < ReplayObjectAiTest::kMaxFrames) return frames.emplace_back();
    return frames[std::exchange(oldest, (oldest + 1) % frames.size())];
}
}  // namespace

// ---- One object ----

void ReplayObjectAiTest::OnCreate() {
    animator = GetObject().Get<Animator>();
    player = GetObject().Get<AI::v2::AiTestPlayer>();
    ball = GetObject().Get<BallController>();
    if (ball) look = GetObject().Find("Look");
    frames.reserve(kMaxFrames);
}

ReplayObjectAiTest::Frame ReplayObjectAiTest::Present() const {
    Frame frame;
    frame.position = GetObject().Position();
    frame.rotation = GetObject().Rotation();
    if (animator) frame.pose = animator->GetPose();
    if (player) frame.ballHandling = player->BallHandling();
    if (look) {
        frame.lookPosition = look->Position();
        frame.lookRotation = look->Rotation();
    }
    if (ball) {
        frame.owner = ball->Owner();
        frame.previousOwner = ball->PreviousOwner();
    }
    return frame;
}

void ReplayObjectAiTest::Record() { NextOf(frames, oldest) = Present(); }

void ReplayObjectAiTest::RememberPlaces(Object& object) {
    places.push_back({&object, object.LocalPosition(), object.LocalRotation()});
    for (Object* child : object.Children()) RememberPlaces(*child);
}

void ReplayObjectAiTest::Remember() {
    before = Present();
    places.clear();
    RememberPlaces(GetObject());
}

void ReplayObjectAiTest::GiveBack() {
    ShowThoughts(before);
    if (animator) animator->ShowPose(before.pose);
    for (const Place& place : places) {
        if (!place.object) continue;
        place.object->SetLocalPosition(place.position);
        place.object->SetLocalRotation(place.rotation);
    }
}

/// Who had the ball, and how well he handled it. Nobody hears that it has another owner.
void ReplayObjectAiTest::ShowThoughts(const Frame& frame) {
    if (player) player->SetBallHandling(frame.ballHandling);
    if (!ball) return;
    if (ball->HasOwner()) ball->Owner()->ball = nullptr;
    ball->ClearOwnership(frame.owner);
    ball->SetPreviousOwner(frame.previousOwner);
    if (frame.owner) frame.owner->ball = ball;
}

void ReplayObjectAiTest::SetFrame(int index) {
    if (index < 0 || size_t(index) >= frames.size()) return;
    const Frame& frame = frames[(oldest + size_t(index)) % frames.size()];
    GetObject().SetPlace(frame.position, frame.rotation);
    if (look) look->SetPlace(frame.lookPosition, frame.lookRotation);
    if (animator) animator->ShowPose(frame.pose);
    ShowThoughts(frame);
}

// ---- All of them ----

void ReplayManagerAiTest::Describe(Type<ReplayManagerAiTest>& type) {
    type.Field("game", &ReplayManagerAiTest::game);
    type.Field("panel", &ReplayManagerAiTest::panel);
    type.Field("replayKeySlider", &ReplayManagerAiTest::replayKeySlider);
    type.Field("awake", &ReplayManagerAiTest::awake);
    type.Action("ToggleReplay", &ReplayManagerAiTest::ToggleReplay);
    type.Action("ToggleAutoPlay", &ReplayManagerAiTest::ToggleAutoPlay);
    type.Action("ChangeFrameButton", &ReplayManagerAiTest::ChangeFrameButton);
    type.LateOrder(200);  // after all that moves anything
}

void ReplayManagerAiTest::Init() {
    const auto add = [&](Object& object) { replayObjects.push_back(&object.Add<ReplayObjectAiTest>()); };
    for (const SoccerPlayer* player : game->AllPlayers()) {
        if (player) add(player->GetObject());
    }
    add(BallController::Instance()->GetObject());
    add(Camera::Main(GetWorld())->GetObject());
    replayKeySlider->changed.Subscribe<&ReplayManagerAiTest::ChangeReplayFrame>(this);
    GetWorld().heldChanged.Subscribe<&ReplayManagerAiTest::OnHeldChanged>(this);
    AI::v2::AiTestTeam::RegionConsidered.Subscribe<&ReplayManagerAiTest::OnRegionConsidered>(this);
}

void ReplayManagerAiTest::OnDestroy() {
    if (replayActive) GetWorld().Release();
    GetWorld().heldChanged.Unsubscribe<&ReplayManagerAiTest::OnHeldChanged>(this);
    AI::v2::AiTestTeam::RegionConsidered.Unsubscribe<&ReplayManagerAiTest::OnRegionConsidered>(this);
}

TeamAIBase* ReplayManagerAiTest::TeamAI(size_t team) const {
    return (team == 0 ? game->TeamA() : game->TeamB()).TeamAI();
}

void ReplayManagerAiTest::OnRegionConsidered(const TeamAIBase* team, const Region& region) {
    if (!isShowing) present[team == TeamAI(0) ? 0 : 1].considered.push_back(region.index);
}

void ReplayManagerAiTest::ReplayMode(bool active) {
    if (active == replayActive || !replayableFrames) return;
    replayActive = active;
    autoPlay = false;
    panel->SetActive(active);
    if (active) {
        replayKeySlider->highest = float(replayableFrames);
        ChangeReplayFrame(float(replayableFrames));
        GetWorld().Hold(awake);
    } else {
        GetWorld().Release();
    }
}

/// Between two frames: nobody is moved while a frame still needs him where he is.
void ReplayManagerAiTest::OnHeldChanged(bool isHeld) {
    if (isHeld && replayActive) {
        for (size_t team : {0, 1}) TeamAI(team)->Regions()->Keep(before[team].cells);
        for (ReplayObjectAiTest* object : replayObjects) object->Remember();
        isShowing = true;
        ShowFrame();
    } else if (!isHeld && std::exchange(isShowing, false)) {
        ShowThoughts(before);
        for (ReplayObjectAiTest* object : replayObjects) object->GiveBack();
    }
}

void ReplayManagerAiTest::ChangeReplayFrame(float frame) {
    replayFrame = std::clamp(int(frame), 1, std::max(replayableFrames, 1));
    replayKeySlider->SetValue(float(replayFrame), false);
}

void ReplayManagerAiTest::Update() {
    if (replayActive && GetWorld().Use<Input>().WentDown(Key::Space)) ReplayMode(false);
}

void ReplayManagerAiTest::LateStep() {
    if (!isShowing) return Record();
    if (autoPlay) ChangeReplayFrame(float(replayFrame % replayableFrames + 1));
    if (replayFrame != shownFrame) ShowFrame();
}

void ReplayManagerAiTest::Record() {
    if (!game->IsPlaying() || replayObjects.empty()) return;
    for (ReplayObjectAiTest* object : replayObjects) object->Record();
    for (size_t team : {0, 1}) TeamAI(team)->Regions()->Keep(present[team].cells);
    NextOf(thoughts, oldestThoughts) = present;
    for (Thoughts& team : present) team.considered.clear();
    replayableFrames = std::min(replayableFrames + 1, ReplayObjectAiTest::kMaxFrames);
}

void ReplayManagerAiTest::ShowFrame() {
    shownFrame = replayFrame;
    for (ReplayObjectAiTest* object : replayObjects) object->SetFrame(replayFrame - 1);
    ShowThoughts(thoughts[(oldestThoughts + size_t(replayFrame - 1)) % thoughts.size()]);
}

void ReplayManagerAiTest::ShowThoughts(const BothThoughts& shown) {
    for (size_t team : {0, 1}) {
        TeamAIBase* ai = TeamAI(team);
        Regions& cells = *ai->Regions();
        cells.Show(shown[team].cells);
        TeamAIBase::RegionsChanged.Raise(ai);
        for (const int index : shown[team].considered) {
            AI::v2::AiTestTeam::RegionConsidered.Raise(ai, cells.Cells()[size_t(index)]);
        }
    }
}

}  // namespace Corvane::KeldarFootball
