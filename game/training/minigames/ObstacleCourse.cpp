#include "game/training/minigames/ObstacleCourse.h"

#include "game/control/widgets/ControlButton.h"
#include "game/control/widgets/PlayerSelector.h"
#include "game/match/director/CameraFollowTarget.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/training/host/PratciseGame.h"

namespace Corvane::KeldarFootball {

void ObstacleCourse::Describe(Type<ObstacleCourse>& type) {
    type.Base<MiniGame>();
    type.Field("startPosition", &ObstacleCourse::startPoint);
    type.Field("endCheckpoint", &ObstacleCourse::finishZone);
    type.Fields<&ObstacleCourse::obstacles, &ObstacleCourse::cameraTarget>();
}

void ObstacleCourse::Init(const PratciseDefinition& level) {
    MiniGame::Init(level);
    if (settings.hasBall) {
        players = {&CreatePlayer({.special = true, .move = true})};
        Controls().LockJoystick(false);
        Host().playerSelector->SetAnchor(nullptr);
    } else {
        CreateRunner({.special = true, .move = true, .trick = false});
        HideBall();
    }
    Runner().Controller()->SetGlobalLocomotionSpeedMod(settings.speedFactor);
    for (Obstacle* obstacle : obstacles) obstacle->Setup(Runner().GetObject());
    ShowGameInstructions(settings.bubblePosition);
    initialCameraZ = cameraTarget->Position().z;
    FollowCamera().SwitchCameraMode(settings.cameraMode);
    FollowCamera().SetTarget(cameraTarget);
}

void ObstacleCourse::UpdateButtonLabels() const {
    for (const char* name : {"Special", "Shoot"}) FindControl(name)->Get<ControlButton>()->SetHasBall(true);
}

void ObstacleCourse::Restart(bool isFirstAttempt) {
    Runner().StopAll();
    PlaceAt(Runner(), *startPoint);
    if (settings.hasBall) EnsureHasBall(Runner());
    finishZone->WhiteColors();
    GetObject().ForEach<PratciseCheckpoint>([](PratciseCheckpoint& zone) {
        if (zone.intData < Obstacle::kBadZone) zone.RedColors();
    });
    maxScore = settings.initialScore;
    for (Obstacle* obstacle : obstacles) {
        obstacle->ResetAll();
        maxScore += obstacle->MaxScore();
    }
    pointsLost = 0;
    ResetAndBeginAttempt(isFirstAttempt, settings.initialScore);
    UpdateCameraTarget();
    FollowCamera().ForceUpdate();
}

void ObstacleCourse::CheckFlags(bool, bool, bool) {
    if (settings.hasBall) Fail();
}

void ObstacleCourse::UpdateCameraTarget() {
    const Vec3 runnerPosition = Runner().Position();
    cameraTarget->SetPosition(
        {runnerPosition.x, 0, initialCameraZ + std::clamp(runnerPosition.z, 0.0f, settings.maxCameraShift)});
}

void ObstacleCourse::Update() {
    UpdateCameraTarget();
    UpdateButtonLabels();
    if (blockAll) return;
    for (Obstacle* obstacle : obstacles) obstacle->UpdateAll();
    if (settings.hasBall && !Runner().HasBall()) return Fail();
    UpdateAttempt();
}

void ObstacleCourse::OnAttemptEnded(bool isSuccess) {
    MiniGame::OnAttemptEnded(isSuccess);
    isSuccess ? finishZone->GreenColors() : finishZone->RedColors();
}

// ---- Effects of zones ----

void ObstacleCourse::UpdateProgress(PratciseCheckpoint& zone, Object& other) {
    const bool isForBall = zone.checkpointType == CheckpointType::Minigoal;
    if (blockAll || isForBall || &other != &Runner().GetObject() || zone.intData == Obstacle::kUsedZone) return;
    const bool isClosedGate = zone.intData == Obstacle::kBadZone && zone.checkpointType == CheckpointType::Gate;
    if (zone.intData == kFinishZone) return Success();
    if (zone.intData < Obstacle::kBadZone || isClosedGate) return Fail();
    if (zone.intData == Obstacle::kGoodZone) return CollectZone(zone);
    MarkAsUsed(zone);
    PenalizeMistake(zone.GetObject().Position());
}

void ObstacleCourse::CollectZone(PratciseCheckpoint& zone) {
    zone.intData = Obstacle::kUsedZone;
    zone.GreenColors();
    AddPoints(zone.GetObject().Position());
    if (zone.checkpointType != CheckpointType::Coin) return;
    zone.GetObject().SetActive(false);
    ObstacleOf(zone).UpdateObstacle();
}

void ObstacleCourse::MarkAsUsed(PratciseCheckpoint& zone) {
    zone.intData = Obstacle::kUsedZone;
    zone.SetAlpha({.outline = 0.25f, .fill = 0.125f});
    if (zone.checkpointType == CheckpointType::Panak) ObstacleOf(zone).PanakHit(zone);
    if (zone.checkpointType == CheckpointType::Cone) zone.GetObject().SetActive(false);
}

void ObstacleCourse::PenalizeMistake(Vec3 position) {
    constexpr int kPoints = 50;
    if (!IsTimeChallenge() && !IsScoreChallenge()) return Fail();
    DeductPointsOrTime(position);
    pointsLost += kPoints;
    if (IsScoreChallenge() && maxScore > 0 && maxScore - pointsLost < FirstStarThreshold()) Fail();
}

}  // namespace Corvane::KeldarFootball
