#include "game/debug/bots/DummyTracker.h"

#include "game/training/host/Target.h"

namespace Corvane::KeldarFootball {

void DummyTracker::Update(const LevelContext& level) {
    constexpr float kJump = 40;  // in units per second; a faster dummy was moved back to its start
    constexpr float kSafeClearance = 2, kRiskyClearance = 1.4f;
    const Clock& clock = level.pratciseGame->GetWorld().clock;
    clearance = level.touches.HasReactionDelay() ? kRiskyClearance : kSafeClearance;
    if (dummies.empty()) {
        level.LevelData().GetObject().ForEach<Target>(
            [this](const Target& each) { dummies.push_back({.object = &each.GetObject()}); });
    }
    for (Dummy& dummy : dummies) {
        const bool wasSeen = std::exchange(
            dummy.isVisible, dummy.object && dummy.object->IsActive() && level.CanSee(dummy.object->Position()));
        if (!dummy.isVisible) continue;
        const Vec3 now = Flat(dummy.object->Position()), movement = now - std::exchange(dummy.position, now);
        const float dt = clock.DeltaTime();
        const bool isSteady = wasSeen && dt > 0 && glm::length(movement) < kJump * dt;
        dummy.velocity = isSteady ? movement / dt : kZero;
    }
}

bool DummyTracker::IsPassClear(Vec3 from, Vec3 to, float seconds) const {
    constexpr float kBallSpeed = 22, kStep = 1;
    const Vec3 offset = Flat(to - from), ahead = Normalized(offset);
    for (float distance = 0; distance < glm::length(offset); distance += kStep) {
        const Vec3 ball = Flat(from) + ahead * distance;
        const float time = seconds + distance / kBallSpeed;
        const bool isHit = std::ranges::any_of(dummies, [&](const Dummy& dummy) {
            return dummy.isVisible && glm::distance(dummy.position + dummy.velocity * time, ball) < clearance;
        });
        if (isHit) return false;
    }
    return true;
}

}  // namespace Corvane::KeldarFootball
