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
    for (const Carrier& carrier : carriers) carrier.man->StopAll();
    if (isSuccess) finish->GreenColors();
}

void Gauntlet::UpdateProgress(PratciseCheckpoint& zone, Object& who) {
    if (blockAll || &who != &Runner().GetObject()) return;
    End(zone.intData == finish->intData);
}

// ---- The opponents ----

SoccerPlayer& Gauntlet::CreateOpponent(int number, float pace) {
    SoccerPlayer& man = CreateFootballer(*teamB, number);
    man.GetObject().Get<Collider>()->SetEnabled(false);
    man.Controller()->SetGlobalLocomotionSpeedMod(pace);
    return man;
}

void Gauntlet::CreateOpponentPool(int count, float pace, const PratciseCheckpoint& original) {
    constexpr int kNumber = 2;
    for (int i = 0; i < count; ++i) {
        SoccerPlayer& man = CreateOpponent(kNumber, pace);
        Object& copy = GetWorld().Clone(original.GetObject(), &GetObject());
        ReturnToPool({&man, copy.Get<PratciseCheckpoint>()});
    }
}

void Gauntlet::ReturnToPool(const Carrier& carrier) {
    carrier.man->StopAll();
    carrier.man->GetObject().SetActive(false);
    carrier.zone->GetObject().SetActive(false);
    opponentPool.push_back(carrier);
}

void Gauntlet::SpawnOpponent(Vec3 from, Vec3 goal) {
    if (opponentPool.empty()) return;
    Carrier carrier = opponentPool.front();
    opponentPool.erase(opponentPool.begin());
    carrier.goal = goal;
    carrier.man->GetObject().SetActive(true);
    carrier.man->PutOnGrass(from);
    carrier.man->SetAngle(Yaw(goal - from));
    carrier.zone->GetObject().SetPosition(Flat(from));
    carrier.zone->GetObject().SetActive(true);
    Warn(*carrier.zone);
    carriers.push_back(carrier);
}

void Gauntlet::Scatter() {
    constexpr float kLane = 2.5f;
    constexpr int kLanes = 5, kTooNear = 2, kNone = -10;
    int previous = kNone;
    for (size_t i = 0; i < carriers.size(); ++i) {
        int lane = previous;
        while (std::abs(lane - previous) <= kTooNear) lane = GetWorld().random.Range(-kLanes, kLanes + 1);
        previous = lane;
        const Carrier& carrier = carriers[i];
        const Vec3 place(carrier.goal.x, 0, kLane * float(lane));
        carrier.man->StopAll();
        carrier.man->PutOnGrass(place);
        carrier.man->SetAngle(i % 2 ? 180 : 0);
        carrier.zone->GetObject().SetPosition(place);
        Warn(*carrier.zone);
    }
}

void Gauntlet::MoveOpponents() {
    for (const Carrier& carrier : carriers) {
        if (!carrier.IsMoving()) carrier.man->MoveAndChangeState(carrier.goal);
        carrier.zone->GetObject().SetPosition(Flat(carrier.man->Position()));
    }
}

}  // namespace Corvane::KeldarFootball
