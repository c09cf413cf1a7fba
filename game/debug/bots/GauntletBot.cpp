#include "game/debug/bots/GauntletBot.h"

#include "game/pitch/contracts/AbstractController.h"

namespace Corvane::KeldarFootball {

Routine GauntletBot::Play(const LevelView& level) {
    seen.clear();
    way = kRight;
    while (!IsBusy(level)) {
        Look(level);
        Plan(level);
        way = BestWay(level);
        level.thumbs.PushStick({way.x, way.z});
        co_await NextFrame();
    }
}

/// Measures the velocity of all zones.
void GauntletBot::Look(const LevelView& level) {
    constexpr float kMargin = 1.2f, kSmoothing = 0.1f, kFrames = 60;  // kFrames per second
    const Vec3 ownPosition = level.ControlledFootballer().Position();
    for (auto& [zone, danger] : seen) danger.isSeen = false;
    bool hasFinish = false;  // only the first finish counts; an opponent's may follow
    level.Script().GetObject().ForEach<PratciseCheckpoint>([&](const PratciseCheckpoint& zone) {
        if (zone.intData == finish && !std::exchange(hasFinish, true)) {
            goal = {zone.GetObject().Position(), kZero, zone.Size() * 0.5f};
        }
        if (!MustAvoid(zone) || !zone.GetObject().IsActive()) return;
        const Vec3 position = Flat(zone.GetObject().Position()), half = Flat(zone.Size()) * 0.5f;
        if (!level.CanSee(glm::clamp(ownPosition, position - half, position + half))) return;
        auto [entry, isNew] = seen.try_emplace(&zone);
        Danger& danger = entry->second;
        const Vec3 velocity = isNew ? kZero : (position - danger.place) * kFrames;
        danger = {position, Lerp(danger.velocity, velocity, kSmoothing), half + Vec3(kMargin, 0, kMargin), true};
    });
    std::erase_if(seen, [](const auto& entry) { return !entry.second.isSeen; });
}

/// The direction that leads farthest within the planned time or, if all are blocked, stays free for longest.
Vec3 GauntletBot::BestWay(const LevelView& level) const {
    constexpr int kDirections = 32;
    constexpr float kStraightBonus = 2;
    Vec3 best = way;
    float bestValue = std::numeric_limits<float>::lowest();
    for (int i = -1; i < kDirections; ++i) {
        const Vec3 candidate = i < 0 ? preferredDirection : FromYaw(float(i) * 360 / kDirections);
        const float value = ValueOf(candidate, level) + kStraightBonus * glm::dot(candidate, way);
        if (value > bestValue) best = candidate, bestValue = value;
    }
    return best;
}

float GauntletBot::ValueOf(Vec3 candidate, const LevelView& level) const {
    constexpr float kStep = 0.08f, kHitPenalty = 1000, kComfortDistance = 2, kNearnessPenalty = 6;
    const float horizon = level.thumbs.IsClumsy() ? 1 : foresight;
    const Vec3 start = Flat(level.ControlledFootballer().Position());
    Vec3 position = start;
    float nearest = kComfortDistance;
    for (float time = 0; time < horizon && !IsAtTarget(position); time += kStep) {
        position += (time < level.TouchDelay() ? way : candidate) * (speed * kStep);
        for (const auto& [zone, danger] : seen) {
            const Vec3 gap = glm::abs(position - danger.place - danger.velocity * time) - danger.half;
            if (gap.x < 0 && gap.z < 0) return (time - horizon) * kHitPenalty;
            nearest = std::min(nearest, glm::length(glm::max(gap, kZero)));
        }
    }
    return Progress(start, position) - (kComfortDistance - nearest) * kNearnessPenalty;
}

/// How far a straight run along the pitch would pass beside the finish.
float GauntletBot::BesideFinish(Vec3 position) const {
    constexpr float kWithin = 0.6f;  // fraction of the finish's width
    return std::max(std::abs(position.z - goal.place.z) - kWithin * goal.half.z, 0.0f);
}

}  // namespace Corvane::KeldarFootball
