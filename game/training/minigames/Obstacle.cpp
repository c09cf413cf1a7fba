#include "game/training/minigames/Obstacle.h"

#include "game/training/host/Target.h"

namespace Corvane::KeldarFootball {

namespace {
const Register<Obstacle> kObstacle;
}

void Obstacle::Describe(Type<Obstacle>& type) {
    type.Field("gate", &Obstacle::gate).Optional();
    type.Field("ballPosition", &Obstacle::ballPosition).Optional();
    type.Field("goal", &Obstacle::goal).Optional();
    type.Fields<&Obstacle::waypoints>();
}

void Obstacle::Setup(const Object& runnerToServe) {
    runner = &runnerToServe;
    GetObject().ForEach<PratciseCheckpoint>([this](PratciseCheckpoint& zone) {
        if (zone.intData != 0) (zone.intData > 0 ? goodCheckpoints : badCheckpoints).push_back(&zone);
    });
    for (PratciseCheckpoint* zone : badCheckpoints) {
        auto* figure = zone->GetObject().GetInChildren<Target>();
        if (!figure) continue;
        const Object& object = figure->GetObject();
        dummies.push_back({figure, zone, object.LocalPosition(), object.LocalRotation()});
    }
    ResetAll();
}

void Obstacle::ResetAll() {
    for (PratciseCheckpoint* zone : goodCheckpoints) {
        zone->WhiteColors();
        zone->intData = kGood;
        zone->GetObject().SetActive(true);
    }
    for (PratciseCheckpoint* zone : badCheckpoints) {
        zone->RedColors();
        zone->SetAlpha({.outline = 1, .fill = 0.5f});
        if (zone->intData == kUsed) zone->intData = kBad;
        zone->GetObject().SetActive(true);
    }
    for (const Dummy& dummy : dummies) {
        dummy.figure->GetObject().SetLocalPosition(dummy.at);
        dummy.figure->GetObject().SetLocalRotation(dummy.turn);
        dummy.figure->SetDefaultPos();
    }
    if (gate) gate->Close(int(goodCheckpoints.size()));
    if (!goal) return;
    goal->SetPosition(Flat(goal->Position()));
    goal->ForEach<Collider>([](Collider& part) { part.SetEnabled(true); });
}

/// When the runner comes through the open gate, the goal sinks into the ground. Otherwise he would run through its net.
void Obstacle::UpdateAll() {
    constexpr float kNear = 9, kSinking = 10, kDeepest = -5;
    if (!goal || !gate->IsOpen()) return;
    const Vec3 at = goal->Position();
    const bool stands = at.y == 0;
    if (at.y <= kDeepest || (stands && glm::distance(at, Flat(runner->Position())) > kNear)) return;
    if (stands) goal->ForEach<Collider>([](Collider& part) { part.SetEnabled(false); });  // the ball may be inside it
    goal->SetPosition(at - kUp * (kSinking * Delta()));
}

void Obstacle::PanakHit(const PratciseCheckpoint& zone) {
    if (auto* figure = zone.GetObject().GetInChildren<Target>()) figure->ShowHit(true);
}

/// Also disables the zones in the gate, because touching them would end the attempt.
void Obstacle::ObstacleState(bool failed) {
    if (!gate || gate->IsOpen()) return;
    gate->Open(failed);
    for (PratciseCheckpoint* zone : badCheckpoints) {
        if (zone->checkpointType == CheckpointType::Gate) zone->GetObject().SetActive(false);
    }
}

}  // namespace Corvane::KeldarFootball
