#include "game/training/levels/TrickLevel.h"

#include "game/control/widgets/PlayerSelector.h"
#include "game/control/widgets/TutorialHand.h"
#include "game/match/director/CameraFollowTarget.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/team/Team.h"
#include "game/training/host/PratciseGame.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr int kForbidden = -1;
constexpr Vec3 kGoal{100, 0, 0};
constexpr ControlLayout kNoControls{};

}  // namespace

void TrickLevel::Describe(Type<TrickLevel>& type) {
    type.Base<PratciseWithEmotions>();
    type.Fields<&TrickLevel::checkpoints, &TrickLevel::playerPos>();
    type.Field("goalCheckpoint", &TrickLevel::goal).Optional();
}

AbstractController& TrickLevel::Controller() const { return *Runner().Controller(); }

ControlLayout TrickLevel::FreeLayout() const {
    return {.shoot = lesson.isShot, .special = true, .move = true, .sprint = lesson.isSprint};
}

// ---- The level ----

void TrickLevel::Init(const PratciseDefinition& level) {
    PratciseWithEmotions::Init(level);
    Host().isShootingAtGoal = lesson.isShot;
    stations.zones = checkpoints;
    players = {&CreatePlayer(FreeLayout())};
    Controls().LockJoystick(false);
    FollowCamera().SwitchCameraMode(lesson.cameraMode);
    Host().playerSelector->Show(false);
}

void TrickLevel::Restart(bool first) {
    if (IsBusy(Controller())) return void(StartRoutine(RestartLater(first)));
    const bool isNew = Host().ActualObjectives() == 0 && Host().GameType() == GameType::Pratcise;
    const bool isGuided = isNew && (lesson.guidesButtons || Controls().IsSwipe());
    Enter(isGuided ? Stage::RunIn : Stage::Over);
    Controls().SetupControls(isGuided ? kNoControls : FreeLayout());
    stations.Reset();
    if (goal) {
        goal->WhiteColors();
        goal->StopParticles();
    }
    teamA->CancelActions();
    ReturnBall(Runner());
    Place(Runner(), *playerPos);
    FollowCamera().SetTarget(playerPos);
    FollowCamera().ForceUpdate();
    FollowCamera().SetTarget(&Ball().GetObject());
    Reset(first);
    if (first) Explain(Instructions(), nullptr, true);
    first ? WaitForFirstTap() : Play();
}

Routine TrickLevel::RestartLater(bool first) {
    while (IsBusy(Controller())) co_await NextFrame();
    Restart(first);
}

void TrickLevel::OnEnded(bool isSuccess) {
    Host().bubble->Hide();
    Controller().StopCharacterAfter(0.15f);
    if (!isSuccess) stations.ShowMissed();
    if (goal) isSuccess ? goal->GreenColors() : goal->RedColors();
    if (goal && isSuccess) goal->PlayParticles();
}

// ---- Rules ----

void TrickLevel::CheckFlags(bool isGoal, bool, bool) { End(isGoal && lesson.isShot && ShotCounts()); }

void TrickLevel::UpdateProgress(PratciseCheckpoint& zone, Object& other) {
    if (blockAll) return;
    if (IsRunner(other)) stations.current = &zone;
    const bool isTooEarly = IsRunner(other) && zone.intData > stations.done + 1;
    if (isTooEarly || zone.intData == kForbidden) Fail();
}

void TrickLevel::UpdateProgressExit(PratciseCheckpoint&, Object& other) {
    if (!blockAll && IsRunner(other)) stations.current = nullptr;
}

void TrickLevel::Update() {
    if (blockAll || !Controls().GameIsPlaying()) return;  // nothing may resume game time during help or a pause
    Judge();
    if (!blockAll && stage != Stage::Over) Guide();
}

void TrickLevel::Judge() {
    const bool isActing = lesson.isSprint ? Controller().IsSprinting() : Controller().IsSpecialMove();
    if (isActing && stations.IsIn(kActHere) && !HasActed()) {
        stations.current->Mark();
        stations.Finish();
        ResumeTime();
        HideHand();
        Host().bubble->Hide();
        OnActed();
    }
    const bool isFree = !Ball().HasOwner();
    wasShotAhead = isFree && (wasShotAhead || Ball().Movement()->Forward().x > 0);
    if (isFree && (!Ball().IsMoving() || (lesson.isShot && (!ShotCounts() || IsShotWasted())))) return Fail();
    if (lesson.isShot || !stations.IsIn(stations.Last())) return;
    stations.Finish();
    Success();
}

/// True for a shot away from the goal, once it is out of the runner's reach. He may still fetch a shot that rebounds
/// from a post.
bool TrickLevel::IsShotWasted() const { return !wasShotAhead && !CanBallReach(Runner().Position()); }

// ---- Guided attempt ----

void TrickLevel::Enter(Stage next) {
    stage = next;
    stageTime = 0;
}

bool TrickLevel::Lasts(bool condition, float seconds) {
    if (condition) stageTime += Delta();
    return condition && stageTime >= seconds;
}

void TrickLevel::Guide() {
    switch (stage) {
        case Stage::RunIn:
            RunByHimself();
            if (Lasts(stations.IsIn(kActHere) && IsMoment(), lesson.beforeAct)) TeachAct();
            break;
        case Stage::Act:
            if (!HasActed()) return;
            if (!lesson.isSprint) Controls().SetupControls(kNoControls);
            Enter(Stage::RunOn);
            break;
        case Stage::RunOn:
            RunByHimself();
            if (Lasts(lesson.isShot && ShotCounts() && !Controller().IsSpecialMove() && Controller().CanShoot(), 0.2f))
                TeachShot();
            break;
        case Stage::Shoot:
            if (Controller().CanShoot()) return;
            ResumeTime();
            HideHand();
            Controls().SetupControls(FreeLayout());  // so that the player can fetch a missed shot
            Enter(Stage::Over);
            break;
        case Stage::Over:
            break;
    }
}

void TrickLevel::RunByHimself() {
    if (Controller().IsMoving() || Controller().IsSpecialMove()) return;
    Runner().MoveAndChangeState(lesson.isShot ? kGoal : checkpoints.back()->GetObject().Position());
}

void TrickLevel::TeachAct() {
    Enter(Stage::Act);
    Freeze();
    Controls().SetupControls({.special = true, .trick = !lesson.isSprint, .sprint = lesson.isSprint});
    ShowButton("Special", lesson.isSprint ? HandState::TapAndHold : HandState::Tap, Hint());
}

void TrickLevel::TeachShot() {
    Enter(Stage::Shoot);
    Freeze();
    Controls().SetupControls({.shoot = true});
    if (!Controls().IsSwipe()) return ShowButton("Shoot", HandState::Tap);
    ShowHand({.state = HandState::Swipe, .from = Runner().Position(), .to = kGoal});
}

}  // namespace Corvane::KeldarFootball
