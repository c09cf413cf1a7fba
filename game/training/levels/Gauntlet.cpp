#include "game/training/levels/Gauntlet.h"

#include "engine/physics/Collider.h"
#include "game/control/widgets/PlayerSelector.h"
#include "game/match/director/CameraFollowTarget.h"
#include "game/training/host/PratciseGame.h"

namespace Corvane::KeldarFootball {

void Gauntlet::Init(const PratciseDefinition& level) {
    PratciseWithEmotions::Init(level);
    players = {&CreatePlayer({.special = CanDoTricks(), .move = true})};
    Controls().LockJoystick(false);
    Explain(Instructions(), Control("Base"));
    FollowCamera().SwitchCameraMode(Core::CameraModeDefaultNoTiltWithOffset);
    FollowCamera().SetTarget(Runner().Controller()->cameraTransform);
    Host().playerSelector->Show(false);
}

void Gauntlet::Restart(bool first) {
    first ? WaitForFirstTap() : Play();
    Runner().StopAll();
    Place(Runner(), *start);
    FollowCamera().ForceUpdate();
    ReturnBall(Runner());
    finish->SetAlpha(kEasilySeen);
    finish->WhiteColors();
    for (PratciseCheckpoint* border : borders) Warn(*border);
}

void Gauntlet::Warn(PratciseCheckpoint& zone) {
    zone.SetAlpha(kEasilySeen);
    zone.RedColors();
}

void Gauntlet::OnEnded(bool isSuccess) {
    Runner().Controller()->StopCharacterAfter(0.15f);
    for (const Carrier& opponent : carriers) opponent.man->StopAll();
    if (isSuccess) finish->GreenColors();
}

void Gauntlet::UpdateProgress(PratciseCheckpoint& zone, Object& other) {
    if (blockAll || &other != &Runner().GetObject()) return;
    End(zone.intData == finish->intData);
}

// ---- The opponents ----

SoccerPlayer& Gauntlet::CreateOpponent(int number, float speedFactor) {
    SoccerPlayer& footballer = CreateFootballer(*teamB, number);
    footballer.GetObject().Get<Collider>()->SetEnabled(false);
    footballer.Controller()->SetGlobalLocomotionSpeedMod(speedFactor);
    return footballer;
}

void Gauntlet::CreateOpponentPool(int count, float speedFactor, const PratciseCheckpoint& original) {
    constexpr int kNumber = 2;
    for (int i = 0; i < count; ++i) {
        SoccerPlayer& footballer = CreateOpponent(kNumber, speedFactor);
        Object& copy = GetWorld().Clone(original.GetObject(), &GetObject());
        ReturnToPool({&footballer, copy.Get<PratciseCheckpoint>()});
    }
}

void Gauntlet::ReturnToPool(const Carrier& opponent) {
    opponent.man->StopAll();
    opponent.man->GetObject().SetActive(false);
    opponent.zone->GetObject().SetActive(false);
    opponentPool.push_back(opponent);
}

void Gauntlet::SpawnOpponent(Vec3 from, Vec3 goal) {
    if (opponentPool.empty()) return;
    Carrier opponent = opponentPool.front();
    opponentPool.erase(opponentPool.begin());
    opponent.goal = goal;
    opponent.man->GetObject().SetActive(true);
    opponent.man->PutOnGrass(from);
    opponent.man->SetAngle(Yaw(goal - from));
    opponent.zone->GetObject().SetPosition(Flat(from));
    opponent.zone->GetObject().SetActive(true);
    Warn(*opponent.zone);
    carriers.push_back(opponent);
}

void Gauntlet::Scatter() {
    constexpr float kLaneWidth = 2.5f;
    constexpr int kMaxLane = 5, kMaxTooNear = 2, kNoLane = -10;
    int previous = kNoLane;
    for (size_t i = 0; i < carriers.size(); ++i) {
        int lane = previous;
        while (std::abs(lane - previous) <= kMaxTooNear) lane = GetWorld().random.Range(-kMaxLane, kMaxLane + 1);
        previous = lane;
        const Carrier& opponent = carriers[i];
        const Vec3 position(opponent.goal.x, 0, kLaneWidth * float(lane));
        opponent.man->StopAll();
        opponent.man->PutOnGrass(position);
        opponent.man->SetAngle(i % 2 ? 180 : 0);
        opponent.zone->GetObject().SetPosition(position);
        Warn(*opponent.zone);
    }
}

void Gauntlet::MoveOpponents() {
    for (const Carrier& opponent : carriers) {
        if (!opponent.IsMoving()) opponent.man->MoveAndChangeState(opponent.goal);
        opponent.zone->GetObject().SetPosition(Flat(opponent.man->Position()));
    }
}

}  // namespace Corvane::KeldarFootball
