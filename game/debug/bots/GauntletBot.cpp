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
    constexpr float kReach = 1.2f, kTrust = 0.1f, kFrames = 60;  // kFrames per second
    const Vec3 man = level.ControlledFootballer().Position();
    for (auto& [zone, danger] : seen) danger.isSeen = false;
    bool knowsGoal = false;  // only the first finish counts; an opponent's may follow
    level.Script().GetObject().ForEach<PratciseCheckpoint>([&](const PratciseCheckpoint& zone) {
        if (zone.intData == finish && !std::exchange(knowsGoal, true)) {
            goal = {zone.GetObject().Position(), kZero, zone.Size() * 0.5f};
        }
        if (!MustAvoid(zone) || !zone.GetObject().IsActive()) return;
        const Vec3 place = Flat(zone.GetObject().Position()), half = Flat(zone.Size()) * 0.5f;
        if (!level.CanSee(glm::clamp(man, place - half, place + half))) return;
        auto [known, isNew] = seen.try_emplace(&zone);
        Danger& danger = known->second;
        const Vec3 velocity = isNew ? kZero : (place - danger.place) * kFrames;
        danger = {place, Lerp(danger.velocity, velocity, kTrust), half + Vec3(kReach, 0, kReach), true};
    });
    std::erase_if(seen, [](const auto& known) { return !known.second.isSeen; });
}

/// The direction that leads farthest within the planned time or, if all are blocked, stays free for longest.
Vec3 GauntletBot::BestWay(const LevelView& level) const {
    constexpr int kWays = 32;
    constexpr float kTurning = 2;
    Vec3 best = way;
    float most = std::numeric_limits<float>::lowest();
    for (int i = -1; i < kWays; ++i) {
        const Vec3 tried = i < 0 ? preferredDirection : FromYaw(float(i) * 360 / kWays);
        const float value = ValueOf(tried, level) + kTurning * glm::dot(tried, way);
        if (value > most) best = tried, most = value;
    }
    return best;
}

float GauntletBot::ValueOf(Vec3 tried, const LevelView& level) const {
    constexpr float kStep = 0.08f, kHit = 1000, kComfort = 2, kFear = 6;
    const float ahead = level.thumbs.IsClumsy() ? 1 : foresight;
    const Vec3 start = Flat(level.ControlledFootballer().Position());
    Vec3 at = start;
    float nearest = kComfort;
    for (float time = 0; time < ahead && !IsAtTarget(at); time += kStep) {
        at += (time < level.TouchDelay() ? way : tried) * (speed * kStep);
        for (const auto& [zone, danger] : seen) {
            const Vec3 beside = glm::abs(at - danger.place - danger.velocity * time) - danger.half;
            if (beside.x < 0 && beside.z < 0) return (time - ahead) * kHit;
            nearest = std::min(nearest, glm::length(glm::max(beside, kZero)));
        }
    }
    return Progress(start, at) - (kComfort - nearest) * kFear;
}

/// How far a straight run along the pitch would pass beside the finish.
float GauntletBot::BesideFinish(Vec3 at) const {
    constexpr float kWithin = 0.6f;  // fraction of the finish's width
    return std::max(std::abs(at.z - goal.place.z) - kWithin * goal.half.z, 0.0f);
}

}  // namespace Corvane::KeldarFootball
