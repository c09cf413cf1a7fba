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
    type.Field("goalCheckpoint", &TrickLevel::goalZone).MarkOptional();
}

AbstractController& TrickLevel::Controller() const { return *Runner().Controller(); }

ControlLayout TrickLevel::FullControls() const {
    return {.shoot = settings.requiresFinalShot, .special = true, .move = true, .sprint = settings.requiresSprint};
}

// ---- The level ----

void TrickLevel::Init(const PratciseDefinition& level) {
    PratciseWithEmotions::Init(level);
    Host().playSettings.aimShotsAtGoal = settings.requiresFinalShot;
    actionZones.zones = checkpoints;
    players = {&CreatePlayer(FullControls())};
    Controls().LockJoystick(false);
    FollowCamera().SwitchCameraMode(settings.cameraMode);
    Host().playerSelector->Show(false);
}

void TrickLevel::Restart(bool isFirstAttempt) {
    if (IsMoveInProgress(Controller())) return void(StartRoutine(RestartLater(isFirstAttempt)));
    const bool isNew = Host().ActualObjectives() == 0 && Host().GameType() == GameType::Pratcise;
    const bool isGuided = isNew && (settings.isGuidedWithButtons || Controls().IsSwipe());
    EnterStage(isGuided ? Stage::Approach : Stage::Done);
    Controls().SetupControls(isGuided ? kNoControls : FullControls());
    actionZones.Reset();
    if (goalZone) {
        goalZone->WhiteColors();
        goalZone->StopParticles();
    }
    teamA->CancelActions();
    EnsureHasBall(Runner());
    PlaceAt(Runner(), *playerPos);
    FollowCamera().SetTarget(playerPos);
    FollowCamera().ForceUpdate();
    FollowCamera().SetTarget(&Ball().GetObject());
    ResetAttempt(isFirstAttempt);
    if (isFirstAttempt) ShowBubble(Instructions(), nullptr, true);
    isFirstAttempt ? WaitForFirstTap() : Play();
}

Routine TrickLevel::RestartLater(bool isFirstAttempt) {
    while (IsMoveInProgress(Controller())) co_await NextFrame();
    Restart(isFirstAttempt);
}

void TrickLevel::OnAttemptEnded(bool isSuccess) {
    Host().bubble->Hide();
    Controller().StopCharacterAfter(0.15f);
    if (!isSuccess) actionZones.ShowMissedZones();
    if (goalZone) isSuccess ? goalZone->GreenColors() : goalZone->RedColors();
    if (goalZone && isSuccess) goalZone->PlayParticles();
}

// ---- Rules ----

void TrickLevel::CheckFlags(bool isGoal, bool, bool) {
    EndAttempt(isGoal && settings.requiresFinalShot && WouldGoalCount());
}

void TrickLevel::UpdateProgress(PratciseCheckpoint& zone, Object& other) {
    if (blockAll) return;
    if (IsRunner(other)) actionZones.currentZone = &zone;
    const bool isTooEarly = IsRunner(other) && zone.intData > actionZones.completedCount + 1;
    if (isTooEarly || zone.intData == kForbidden) Fail();
}

void TrickLevel::UpdateProgressExit(PratciseCheckpoint&, Object& other) {
    if (!blockAll && IsRunner(other)) actionZones.currentZone = nullptr;
}

void TrickLevel::Update() {
    if (blockAll || !Controls().IsAcceptingOrders()) return;  // the lesson must not continue during help or a pause
    CheckProgress();
    if (!blockAll && stage != Stage::Done) UpdateGuide();
}

void TrickLevel::CheckProgress() {
    const bool isActing = settings.requiresSprint ? Controller().IsSprinting() : Controller().IsSpecialMove();
    if (isActing && actionZones.IsInZone(kActionZone) && !HasPerformedAction()) {
        actionZones.currentZone->Mark();
        actionZones.CompleteCurrentZone();
        ResumeTime();
        HideHand();
        Host().bubble->Hide();
        OnActionStarted();
    }
    const bool isFree = !Ball().HasOwner();
    wasShotTowardsGoal = isFree && (wasShotTowardsGoal || Ball().Movement()->Forward().x > 0);
    if (isFree && (!Ball().IsMoving() || (settings.requiresFinalShot && (!WouldGoalCount() || IsShotWasted()))))
        return Fail();
    if (settings.requiresFinalShot || !actionZones.IsInZone(actionZones.LastZoneNumber())) return;
    actionZones.CompleteCurrentZone();
    Success();
}

/// Whether the ball was shot away from the goal and the runner can no longer reach it.
bool TrickLevel::IsShotWasted() const { return !wasShotTowardsGoal && !CanBallReach(Runner().Position()); }

// ---- Guided attempt ----

void TrickLevel::EnterStage(Stage next) {
    stage = next;
    stageTime = 0;
}

bool TrickLevel::HasConditionLasted(bool condition, float seconds) {
    if (condition) stageTime += DeltaTime();
    return condition && stageTime >= seconds;
}

void TrickLevel::UpdateGuide() {
    switch (stage) {
        case Stage::Approach:
            RunAutomatically();
            if (HasConditionLasted(actionZones.IsInZone(kActionZone) && ShouldPerformAction(), settings.hintDelay))
                TeachMove();
            break;
        case Stage::Move:
            if (!HasPerformedAction()) return;
            if (!settings.requiresSprint) Controls().SetupControls(kNoControls);
            EnterStage(Stage::Continue);
            break;
        case Stage::Continue:
            RunAutomatically();
            if (HasConditionLasted(settings.requiresFinalShot && WouldGoalCount() && !Controller().IsSpecialMove() &&
                                       Controller().CanShoot(),
                                   0.2f))
                TeachShot();
            break;
        case Stage::Shoot:
            if (Controller().CanShoot()) return;
            ResumeTime();
            HideHand();
            Controls().SetupControls(FullControls());  // so that the player can fetch a missed shot
            EnterStage(Stage::Done);
            break;
        case Stage::Done:
            break;
    }
}

void TrickLevel::RunAutomatically() {
    if (Controller().IsMoving() || Controller().IsSpecialMove()) return;
    Runner().MoveAndChangeState(settings.requiresFinalShot ? kGoal : checkpoints.back()->GetObject().Position());
}

void TrickLevel::TeachMove() {
    EnterStage(Stage::Move);
    PauseTime();
    Controls().SetupControls({.special = true, .trick = !settings.requiresSprint, .sprint = settings.requiresSprint});
    ShowButtonHint("Special", settings.requiresSprint ? HandState::TapAndHold : HandState::Tap, HintText());
}

void TrickLevel::TeachShot() {
    EnterStage(Stage::Shoot);
    PauseTime();
    Controls().SetupControls({.shoot = true});
    if (!Controls().IsSwipe()) return ShowButtonHint("Shoot", HandState::Tap);
    ShowHand({.state = HandState::Swipe, .from = Runner().Position(), .to = kGoal});
}

}  // namespace Corvane::KeldarFootball
