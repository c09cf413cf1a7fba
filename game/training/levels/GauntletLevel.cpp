#include "game/training/levels/GauntletLevel.h"

#include "engine/physics/Collider.h"
#include "game/control/widgets/PlayerSelector.h"
#include "game/match/director/CameraFollowTarget.h"
#include "game/training/host/PratciseGame.h"

namespace Corvane::KeldarFootball {

void GauntletLevel::Init(const PratciseDefinition& level) {
    PratciseWithEmotions::Init(level);
    players = {&CreatePlayer({.special = CanDoTricks(), .move = true})};
    Controls().LockJoystick(false);
    ShowBubble(Instructions(), FindControl("Base"));
    FollowCamera().SwitchCameraMode(Core::CameraModeDefaultNoTiltWithOffset);
    FollowCamera().SetTarget(Runner().Controller()->cameraTransform);
    Host().playerSelector->Show(false);
}

void GauntletLevel::Restart(bool isFirstAttempt) {
    isFirstAttempt ? WaitForFirstTap() : Play();
    Runner().StopAll();
    PlaceAt(Runner(), *startPoint);
    FollowCamera().ForceUpdate();
    EnsureHasBall(Runner());
    finishZone->SetAlpha(kHighVisibilityAlphas);
    finishZone->WhiteColors();
    for (PratciseCheckpoint* border : borders) MarkAsDanger(*border);
}

void GauntletLevel::MarkAsDanger(PratciseCheckpoint& zone) {
    zone.SetAlpha(kHighVisibilityAlphas);
    zone.RedColors();
}

void GauntletLevel::OnAttemptEnded(bool isSuccess) {
    Runner().Controller()->StopCharacterAfter(0.15f);
    for (const Opponent& opponent : opponents) opponent.footballer->StopAll();
    if (isSuccess) finishZone->GreenColors();
}

void GauntletLevel::UpdateProgress(PratciseCheckpoint& zone, Object& other) {
    if (blockAll || &other != &Runner().GetObject()) return;
    EndAttempt(zone.intData == finishZone->intData);
}

// ---- The opponents ----

SoccerPlayer& GauntletLevel::CreateOpponent(int shirtNumber, float speedFactor) {
    SoccerPlayer& footballer = CreateFootballer(*teamB, shirtNumber);
    footballer.GetObject().Get<Collider>()->SetEnabled(false);
    footballer.Controller()->SetGlobalLocomotionSpeedMod(speedFactor);
    return footballer;
}

void GauntletLevel::CreateOpponentPool(int count, float speedFactor, const PratciseCheckpoint& zoneTemplate) {
    constexpr int kNumber = 2;
    for (int i = 0; i < count; ++i) {
        SoccerPlayer& footballer = CreateOpponent(kNumber, speedFactor);
        Object& copy = GetWorld().Clone(zoneTemplate.GetObject(), &GetObject());
        ReturnToPool({&footballer, copy.Get<PratciseCheckpoint>()});
    }
}

void GauntletLevel::ReturnToPool(const Opponent& opponent) {
    opponent.footballer->StopAll();
    opponent.footballer->GetObject().SetActive(false);
    opponent.zone->GetObject().SetActive(false);
    opponentPool.push_back(opponent);
}

void GauntletLevel::SpawnOpponent(Vec3 startPosition, Vec3 destination) {
    if (opponentPool.empty()) return;
    Opponent opponent = opponentPool.front();
    opponentPool.erase(opponentPool.begin());
    opponent.destination = destination;
    opponent.footballer->GetObject().SetActive(true);
    opponent.footballer->PlaceOnGround(startPosition);
    opponent.footballer->SetAngle(Yaw(destination - startPosition));
    opponent.zone->GetObject().SetPosition(Flat(startPosition));
    opponent.zone->GetObject().SetActive(true);
    MarkAsDanger(*opponent.zone);
    opponents.push_back(opponent);
}

void GauntletLevel::RandomizeLanes() {
    constexpr float kLaneWidth = 2.5f;
    constexpr int kMaxLane = 5, kMaxTooNear = 2, kNoLane = -10;
    int previous = kNoLane;
    for (size_t i = 0; i < opponents.size(); ++i) {
        int lane = previous;
        while (std::abs(lane - previous) <= kMaxTooNear) lane = GetWorld().random.Range(-kMaxLane, kMaxLane + 1);
        previous = lane;
        const Opponent& opponent = opponents[i];
        const Vec3 position(opponent.destination.x, 0, kLaneWidth * float(lane));
        opponent.footballer->StopAll();
        opponent.footballer->PlaceOnGround(position);
        opponent.footballer->SetAngle(i % 2 ? 180 : 0);
        opponent.zone->GetObject().SetPosition(position);
        MarkAsDanger(*opponent.zone);
    }
}

void GauntletLevel::MoveOpponents() {
    for (const Opponent& opponent : opponents) {
        if (!opponent.IsMoving()) opponent.footballer->MoveAndChangeState(opponent.destination);
        opponent.zone->GetObject().SetPosition(Flat(opponent.footballer->Position()));
    }
}

}  // namespace Corvane::KeldarFootball
