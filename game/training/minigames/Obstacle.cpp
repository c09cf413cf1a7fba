#include "game/training/minigames/Obstacle.h"

#include "game/training/host/Target.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<Obstacle> kObstacle;
}

void Obstacle::Describe(Type<Obstacle>& type) {
    type.Field("gate", &Obstacle::gate).MarkOptional();
    type.Field("ballPosition", &Obstacle::ballPosition).MarkOptional();
    type.Field("goal", &Obstacle::goal).MarkOptional();
    type.Fields<&Obstacle::waypoints>();
}

void Obstacle::Setup(const Object& courseRunner) {
    runner = &courseRunner;
    GetObject().ForEach<PratciseCheckpoint>([this](PratciseCheckpoint& zone) {
        if (zone.intData != 0) (zone.intData > 0 ? goodCheckpoints : badCheckpoints).push_back(&zone);
    });
    for (PratciseCheckpoint* zone : badCheckpoints) {
        auto* target = zone->GetObject().GetInChildren<Target>();
        if (!target) continue;
        const Object& object = target->GetObject();
        dummies.push_back({target, zone, object.LocalPosition(), object.LocalRotation()});
    }
    ResetAll();
}

void Obstacle::ResetAll() {
    for (PratciseCheckpoint* zone : goodCheckpoints) {
        zone->WhiteColors();
        zone->intData = kGoodZone;
        zone->GetObject().SetActive(true);
    }
    for (PratciseCheckpoint* zone : badCheckpoints) {
        zone->RedColors();
        zone->SetAlpha({.outline = 1, .fill = 0.85f});
        if (zone->intData == kUsedZone) zone->intData = kBadZone;
        zone->GetObject().SetActive(true);
    }
    for (const Dummy& dummy : dummies) {
        dummy.target->GetObject().SetLocalPosition(dummy.position);
        dummy.target->GetObject().SetLocalRotation(dummy.rotation);
        dummy.target->SetDefaultPos();
    }
    if (gate) gate->Close(int(goodCheckpoints.size()));
    if (!goal) return;
    goal->SetPosition(Flat(goal->Position()));
    goal->ForEach<Collider>([](Collider& collider) { collider.SetEnabled(true); });
}

/// Once the gate is open, lowers the goal into the ground when the runner approaches, so that he doesn't run into the
/// net.
void Obstacle::UpdateAll() {
    constexpr float kTriggerDistance = 9, kSinkSpeed = 10, kMinHeight = -5;
    if (!goal || !gate->IsOpen()) return;
    const Vec3 position = goal->Position();
    const bool isStanding = position.y == 0;
    if (position.y <= kMinHeight ||
        (isStanding && glm::distance(position, Flat(runner->Position())) > kTriggerDistance))
        return;
    if (isStanding)
        goal->ForEach<Collider>([](Collider& collider) { collider.SetEnabled(false); });  // the ball may be in the goal
    goal->SetPosition(position - kUp * (kSinkSpeed * DeltaTime()));
}

void Obstacle::PanakHit(const PratciseCheckpoint& zone) {
    if (auto* target = zone.GetObject().GetInChildren<Target>()) target->ShowHit(true);
}

/// Opens the gate and disables its trigger zones, which would otherwise fail the attempt when touched.
void Obstacle::ObstacleState(bool failed) {
    if (!gate || gate->IsOpen()) return;
    gate->Open(failed);
    for (PratciseCheckpoint* zone : badCheckpoints) {
        if (zone->checkpointType == CheckpointType::Gate) zone->GetObject().SetActive(false);
    }
}

}  // namespace Corvane::KeldarFootball
