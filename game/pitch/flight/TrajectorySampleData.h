#pragma once

#include <map>

#include "game/pitch/flight/BallTrajectory.h"
#include "game/pitch/team/Formations.h"

namespace Corvane::KeldarFootball {

/// A candidate trajectory for a pass.
struct TrajectorySampleWrapped {
    const TrajectorySample* sample = nullptr;
    float desiredTime = -1;  ///< when the receiver arrives, in seconds after the kick
    float distTime = -1;     ///< when the ball arrives, in seconds after the kick
    Vec3 desiredPosition{0};
    bool isIntercepted = false;    ///< an opponent reaches the ball first
    float distanceToPosition = 0;  ///< from the requested position
};
using TrajectoryCandidates = std::vector<TrajectorySampleWrapped>;
/// True if the first candidate is better than the second.
using TrajectoryComparator = std::function<bool(const TrajectorySampleWrapped&, const TrajectorySampleWrapped&)>;

/// Prefers the pass that arrives first.
bool PassSampleComparer(const TrajectorySampleWrapped& a, const TrajectorySampleWrapped& b);

/// Selects the better of two passes. The formation positions of the passer and the receiver determine whether high or
/// low passes are preferred.
class SampleComparer {
public:
    SampleComparer(const TeamFormationPosition& passer, const TeamFormationPosition& receiver, bool forwardPass);
    bool operator()(const TrajectorySampleWrapped& a, const TrajectorySampleWrapped& b) const {
        return Compare(a, b) < 0;
    }
    /// A negative number if `a` is better, a positive one if `b` is better, and 0 if they are equal.
    int Compare(const TrajectorySampleWrapped& a, const TrajectorySampleWrapped& b) const;

private:
    enum class Preference { Nearer, Low, High };
    int CompareByFormation(const TrajectorySampleWrapped& a, const TrajectorySampleWrapped& b) const;
    Preference preference = Preference::Nearer;
};

/// The best candidate, or nullptr if there are none. Unlike std::sort, this is safe if `isBetter` isn't a strict weak
/// ordering.
const TrajectorySampleWrapped* FindBest(const TrajectoryCandidates& candidates, const TrajectoryComparator& isBetter);

/// Interpolates between the four simulated kicks with the closest elevation and power.
class TrajectoryQuery {
public:
    /// The distance covered by the ball at `time`, or nullopt if the flight has ended by then. `time` is in seconds or,
    /// if `isNormalizedTime` is true, a fraction of the flight.
    std::optional<float> QueryX(float time, bool isNormalizedTime) const {
        return Query(time, isNormalizedTime, &TrajectorySample::curveX);
    }
    std::optional<float> QueryY(float time, bool isNormalizedTime) const {
        return Query(time, isNormalizedTime, &TrajectorySample::curveY);
    }

private:
    friend class TrajectorySampleData;
    std::optional<float> Query(float time, bool isNormalizedTime, Curve TrajectorySample::*curve) const;

    std::array<const TrajectorySample*, 4> nearestSamples{};  // ordered by angle, then by power
    float powerLerp = 0, angleLerp = 0;
};

/// Stores simulated kicks of a ball: a precalculated grid of passes, and a cache of all other kicks.
class TrajectorySampleData {
public:
    explicit TrajectorySampleData(const KickPhysics& kickPhysics);

    static constexpr int AngleStep = 5, MaxAngle = 45, ShotPowerStep = 20;

    const std::vector<const TrajectorySample*>& GridSamples() const { return gridSamples; }
    /// The shortest distance at which a lob can be above head height.
    float LongPassMinDistance() const { return longPassMinDistance; }

    /// The flight of a kick, which is simulated on first use and then cached.
    const TrajectorySample& CreateSample(KickType kickType, int angle, int shotPowerPerc);
    /// The first pass in the grid that covers the distance before the ball gets too slow to be received, or nullptr.
    const TrajectorySample* FindByDistance(float distance) const;
    const TrajectorySample* FindExact(int angle, int shotPowerPerc) const;

    enum class CheckStatus { Unknown, OK, TooShort, TooLong, TooLow, TooHigh, InvalidType };
    struct Requirements {
        float distance = 0;
        float minArrivalTime = 0;    ///< earliest arrival in seconds; 0 for any
        float obstacleDistance = 0;  ///< distance at which the ball must clear somebody's head; 0 for no obstacle
        bool throwInMode = false;
    };
    struct CheckResult {
        CheckStatus status = CheckStatus::Unknown;
        float distTime = -1;  ///< when the ball arrives, in seconds
    };
    static CheckResult CheckSample(const TrajectorySample& sample, const Requirements& requirements);

    /// Finds passes that cover `distance` but arrive no earlier than `time`, and appends them to `candidates`. If
    /// `obstacleDistance` isn't 0, the ball has to be above head height at that distance. Returns the number of passes
    /// added.
    int FindByDistanceAndTime(float distance, float time, float obstacleDistance, TrajectoryCandidates& candidates);

    enum class SearchType { Pass, ThrowIn, Corner };
    struct KickSearch {
        SearchType type = SearchType::Pass;
        int minAngle = 0, maxAngle = 40;
        float distance = 0;
        int minResults = 1;  ///< stops after finding kicks for this many angles; 0 tries all angles
        TrajectoryComparator isBetter = {};
    };
    /// Finds kicks that cover a distance, and appends the best one for each elevation to `candidates`. If there are
    /// none, appends a predefined kick. Returns the number of kicks added.
    int FindByInterpolation(const KickSearch& search, TrajectoryCandidates& candidates);

    /// An interpolated kick for an elevation in degrees and a power from 0 to 1.
    TrajectoryQuery QueryData(float angle, float shotPower) const;

private:
    struct Key {
        KickType kickType;
        int angle, power;
        auto operator<=>(const Key&) const = default;
    };
    struct EvaluatedSample {
        const TrajectorySample* sample;
        CheckResult checkResult;
        bool IsSuitable(float time) const {
            return checkResult.status == CheckStatus::OK && checkResult.distTime > time;
        }
    };
    EvaluatedSample Evaluate(int angle, int shotPowerPerc, const Requirements& requirements);
    EvaluatedSample FindSofterKick(const TrajectorySample& earlySample, const Requirements& requirements,
                                   bool hasSofterSample);
    void FindRecusive(const KickSearch& search, int angle);

    const KickPhysics& kickPhysics;
    std::map<Key, TrajectorySample> samples;
    std::vector<const TrajectorySample*> gridSamples;  // the grid, ordered by angle, then by power
    float longPassMinDistance = -1;
    TrajectoryCandidates candidatesForAngle;  // used by FindRecusive
};

}  // namespace Corvane::KeldarFootball
