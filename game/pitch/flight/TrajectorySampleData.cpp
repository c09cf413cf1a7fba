#include "game/pitch/flight/TrajectorySampleData.h"

namespace Corvane::KeldarFootball {

// ---- The grid ----

TrajectorySampleData::TrajectorySampleData(const KickPhysics& rules) : kickPhysics(rules) {
    for (int angle = 0; angle <= MaxAngle; angle += AngleStep) {
        for (int power = 0; power <= 100; power += ShotPowerStep) {
            const TrajectorySample& sample = CreateSample(KickType::Pass, angle, power);
            gridSamples.push_back(&sample);
            const float lob = sample.longPassMinDistance;
            if (lob > 0 && (longPassMinDistance < 0 || lob < longPassMinDistance)) longPassMinDistance = lob;
        }
    }
}

const TrajectorySample& TrajectorySampleData::CreateSample(KickType kickType, int angle, int shotPowerPerc) {
    const Key key{kickType, angle, shotPowerPerc};
    const auto found = samples.find(key);
    if (found != samples.end()) return found->second;
    return samples.emplace(key, KeldarFootball::CreateSample(kickPhysics, kickType, angle, shotPowerPerc))
        .first->second;
}

const TrajectorySample* TrajectorySampleData::FindByDistance(float distance) const {
    const auto found = std::ranges::find_if(gridSamples, [&](const TrajectorySample* sample) {
        return sample->midRollTime > 0 && sample->curveX.Evaluate(sample->midRollTime) > distance;
    });
    return found == gridSamples.end() ? nullptr : *found;
}

const TrajectorySample* TrajectorySampleData::FindExact(int angle, int shotPowerPerc) const {
    const auto found = std::ranges::find_if(gridSamples, [&](const TrajectorySample* sample) {
        return sample->angle == angle && sample->shotPowerPerc == shotPowerPerc;
    });
    return found == gridSamples.end() ? nullptr : *found;
}

// ---- By distance and time ----

TrajectorySampleData::EvaluatedSample TrajectorySampleData::Evaluate(int angle, int shotPowerPerc,
                                                                     const Requirements& requirements) {
    const TrajectorySample& sample = CreateSample(KickType::Pass, angle, shotPowerPerc);
    return {&sample, CheckSample(sample, requirements)};
}

/// Searches for a kick that is softer than `earlySample`, which arrives too soon. Tries powers between two steps of
/// the grid. `hasSofterSample` is true if the grid already contains a suitable softer kick.
TrajectorySampleData::EvaluatedSample TrajectorySampleData::FindSofterKick(const TrajectorySample& earlySample,
                                                                           const Requirements& requirements,
                                                                           bool hasSofterSample) {
    const int angle = earlySample.angle, power = earlySample.shotPowerPerc;
    const int half = power - ShotPowerStep / 2;
    const EvaluatedSample middle = Evaluate(angle, half, requirements);
    const bool fits = middle.IsSuitable(requirements.minArrivalTime);
    const EvaluatedSample nearer =
        Evaluate(angle, (half + (fits == hasSofterSample ? power : power - ShotPowerStep)) / 2, requirements);
    return fits && !nearer.IsSuitable(requirements.minArrivalTime) ? middle : nearer;
}

int TrajectorySampleData::FindByDistanceAndTime(float distance, float time, float obstacleDistance,
                                                TrajectoryCandidates& candidates) {
    const Requirements requirements{.distance = distance, .minArrivalTime = time, .obstacleDistance = obstacleDistance};
    int count = 0, finishedAngle = -1;
    for (const TrajectorySample* sample : gridSamples) {
        if (sample->angle == finishedAngle) continue;
        EvaluatedSample evaluated{sample, CheckSample(*sample, requirements)};
        const bool isEarly = evaluated.checkResult.distTime > 0 && evaluated.checkResult.distTime < time;
        if (isEarly && sample->shotPowerPerc >= ShotPowerStep) {
            finishedAngle = sample->angle;
            const bool hasSofterSample = !candidates.empty() && candidates.back().sample->angle == sample->angle;
            evaluated = FindSofterKick(*sample, requirements, hasSofterSample);
        }
        if (evaluated.IsSuitable(time)) {
            candidates.push_back(
                {.sample = evaluated.sample, .desiredTime = time, .distTime = evaluated.checkResult.distTime});
            ++count;
        } else if (evaluated.checkResult.status == CheckStatus::OK) {
            finishedAngle = sample->angle;
        }
    }
    return count;
}

// ---- By distance, for each elevation ----

namespace {

/// Predefined kicks for distances below `minDistance` and above `maxDistance`. `shortest` is also used if the search
/// for a kick finds nothing.
struct FixedKicks {
    struct Kick {
        int angle, power;
    };
    float minDistance, maxDistance;
    Kick shortest, longest;
};
constexpr std::array kFixedKicks = {
    FixedKicks{27, 150, {0, 30}, {40, 100}},  // pass
    FixedKicks{10, 40, {40, 0}, {30, 100}},   // throw-in
    FixedKicks{35, 100, {15, 20}, {20, 75}},  // corner
};

}  // namespace

/// Binary search for the power of a kick that covers the distance. Stores all suitable kicks found on the way, with the
/// softest last.
void TrajectorySampleData::FindRecusive(const KickSearch& search, int angle) {
    const bool isThrow = search.type == SearchType::ThrowIn;
    candidatesForAngle.clear();
    int power = 50;
    for (const int step : {25, 12, 6, 3}) {
        const TrajectorySample& sample = CreateSample(isThrow ? KickType::ThrowIn : KickType::Pass, angle, power);
        const CheckResult checkResult = CheckSample(sample, {.distance = search.distance, .throwInMode = true});
        const bool reaches = checkResult.status == CheckStatus::OK && checkResult.distTime > 0;
        if (reaches)
            candidatesForAngle.push_back({.sample = &sample, .desiredTime = 0, .distTime = checkResult.distTime});
        const int change = step + (power & (power - step) & 1);
        power += reaches ? -change : change;
    }
}

int TrajectorySampleData::FindByInterpolation(const KickSearch& search, TrajectoryCandidates& candidates) {
    const FixedKicks& fixed = kFixedKicks[size_t(search.type)];
    const auto add = [&](FixedKicks::Kick kick) {
        const KickType type = search.type == SearchType::ThrowIn ? KickType::ThrowIn : KickType::Pass;
        candidates.push_back({.sample = &CreateSample(type, kick.angle, kick.power), .desiredTime = 0, .distTime = 0});
        return 1;
    };
    if (search.distance < fixed.minDistance) return add(fixed.shortest);
    if (search.distance > fixed.maxDistance) return add(fixed.longest);

    const int maxAngle = search.maxAngle < search.minAngle ? search.minAngle + AngleStep : search.maxAngle;
    int count = 0;
    for (int angle = search.minAngle; angle <= maxAngle; angle += AngleStep) {
        FindRecusive(search, angle);
        if (candidatesForAngle.empty()) continue;
        candidates.push_back(search.isBetter ? *FindBest(candidatesForAngle, search.isBetter)
                                             : candidatesForAngle.back());
        if (++count == search.minResults) break;
    }
    return count ? count : add(fixed.shortest);
}

// ---- Interpolation ----

TrajectoryQuery TrajectorySampleData::QueryData(float angle, float shotPower) const {
    const auto locate = [](float value, int step, int maximum) {
        const int below = std::clamp(int(value) / step * step, 0, maximum);
        return std::tuple(below, std::min(below + step, maximum), Clamp01((value - float(below)) / float(step)));
    };
    const auto [lowAngle, highAngle, angleLerp] = locate(angle, AngleStep, MaxAngle);
    const auto [lowPower, highPower, powerLerp] = locate(shotPower * 100, ShotPowerStep, 100);
    TrajectoryQuery query;
    query.nearestSamples = {FindExact(lowAngle, lowPower), FindExact(lowAngle, highPower),
                            FindExact(highAngle, lowPower), FindExact(highAngle, highPower)};
    query.angleLerp = angleLerp;
    query.powerLerp = powerLerp;
    return query;
}

std::optional<float> TrajectoryQuery::Query(float time, bool isNormalizedTime, Curve TrajectorySample::*curve) const {
    const auto lasts = [&](const TrajectorySample* sample) { return sample->Duration() > time; };
    if (!isNormalizedTime && std::ranges::none_of(nearestSamples, lasts)) return std::nullopt;
    const auto at = [&](size_t corner) {
        const TrajectorySample& sample = *nearestSamples[corner];
        return (sample.*curve).Evaluate(isNormalizedTime ? Clamp01(time) * sample.Duration() : time);
    };
    return Lerp(Lerp(at(0), at(1), powerLerp), Lerp(at(2), at(3), powerLerp), angleLerp);
}

}  // namespace Corvane::KeldarFootball
