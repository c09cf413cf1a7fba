#include "game/debug/bots/ZoneAvoidingBot.h"

#include "game/pitch/contracts/AbstractController.h"

namespace Corvane::KeldarFootball {

Routine ZoneAvoidingBot::Play(const LevelContext& level) {
    trackedZones.clear();
    runDirection = kRight;
    while (!ShouldStopRunning(level)) {
        TrackZones(level);
        UpdatePlan(level);
        runDirection = BestDirection(level);
        level.touches.PushStick({runDirection.x, runDirection.z});
        co_await NextFrame();
    }
}

/// Updates the position of the finish, and the positions and velocities of all visible zones that the bot must avoid.
void ZoneAvoidingBot::TrackZones(const LevelContext& level) {
    constexpr float kMargin = 1.2f, kSmoothing = 0.1f, kFrameRate = 60;
    const Vec3 ownPosition = level.ControlledFootballer().Position();
    for (auto& [zone, danger] : trackedZones) danger.isVisible = false;
    bool hasFinish = false;  // only the first one counts; the opponents' finish may follow
    level.LevelData().GetObject().ForEach<PratciseCheckpoint>([&](const PratciseCheckpoint& zone) {
        if (zone.intData == finishZoneNumber && !std::exchange(hasFinish, true)) {
            finishZone = {zone.GetObject().Position(), kZero, zone.Size() * 0.5f};
        }
        if (!MustAvoid(zone) || !zone.GetObject().IsActive()) return;
        const Vec3 position = Flat(zone.GetObject().Position()), half = Flat(zone.Size()) * 0.5f;
        if (!level.CanSee(glm::clamp(ownPosition, position - half, position + half))) return;
        auto [entry, isNew] = trackedZones.try_emplace(&zone);
        TrackedZone& danger = entry->second;
        const Vec3 velocity = isNew ? kZero : (position - danger.center) * kFrameRate;
        danger = {position, Lerp(danger.velocity, velocity, kSmoothing), half + Vec3(kMargin, 0, kMargin), true};
    });
    std::erase_if(trackedZones, [](const auto& entry) { return !entry.second.isVisible; });
}

/// The direction in which the bot can run farthest without entering a forbidden zone.
Vec3 ZoneAvoidingBot::BestDirection(const LevelContext& level) const {
    constexpr int kDirections = 32;
    constexpr float kStraightBonus = 2;
    Vec3 best = runDirection;
    float bestValue = std::numeric_limits<float>::lowest();
    for (int i = -1; i < kDirections; ++i) {
        const Vec3 candidate = i < 0 ? preferredDirection : DirectionFromYaw(float(i) * 360 / kDirections);
        const float value = EvaluateDirection(candidate, level) + kStraightBonus * glm::dot(candidate, runDirection);
        if (value > bestValue) best = candidate, bestValue = value;
    }
    return best;
}

float ZoneAvoidingBot::EvaluateDirection(Vec3 candidate, const LevelContext& level) const {
    constexpr float kStep = 0.08f, kHitPenalty = 1000, kComfortDistance = 2, kNearnessPenalty = 6;
    const float horizon = level.touches.HasReactionDelay() ? 1 : lookaheadTime;
    const Vec3 start = Flat(level.ControlledFootballer().Position());
    Vec3 position = start;
    float nearest = kComfortDistance;
    for (float time = 0; time < horizon && !IsAtTarget(position); time += kStep) {
        position += (time < level.TouchReactionDelay() ? runDirection : candidate) * (runSpeed * kStep);
        for (const auto& [zone, danger] : trackedZones) {
            const Vec3 gap = glm::abs(position - danger.center - danger.velocity * time) - danger.halfSize;
            if (gap.x < 0 && gap.z < 0) return (time - horizon) * kHitPenalty;
            nearest = std::min(nearest, glm::length(glm::max(gap, kZero)));
        }
    }
    return EvaluateRun(start, position) - (kComfortDistance - nearest) * kNearnessPenalty;
}

/// The distance by which a straight run along the pitch from `position` would miss the finish, in units.
float ZoneAvoidingBot::LateralDistanceToFinish(Vec3 position) const {
    constexpr float kWithin = 0.6f;  // as a fraction of the finish's width
    return std::max(std::abs(position.z - finishZone.center.z) - kWithin * finishZone.halfSize.z, 0.0f);
}

}  // namespace Corvane::KeldarFootball
