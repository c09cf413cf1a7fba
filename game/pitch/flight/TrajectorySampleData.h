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
/// Returns true if the first candidate is better.
using TrajectoryComparer = std::function<bool(const TrajectorySampleWrapped&, const TrajectorySampleWrapped&)>;

/// Prefers the pass that arrives first.
bool PassSampleComparer(const TrajectorySampleWrapped& a, const TrajectorySampleWrapped& b);

/// Prefers high or low passes, depending on the formation positions of the passer and the receiver.
class SampleComparer {
public:
    SampleComparer(const TeamFormationPosition& passer, const TeamFormationPosition& receiver, bool forwardPass);
    bool operator()(const TrajectorySampleWrapped& a, const TrajectorySampleWrapped& b) const {
        return Compare(a, b) < 0;
    }
    /// Negative if `a` is better, 0 if they are equal.
    int Compare(const TrajectorySampleWrapped& a, const TrajectorySampleWrapped& b) const;

private:
    enum class Preference { Nearer, Low, High };
    int CompareByFormation(const TrajectorySampleWrapped& a, const TrajectorySampleWrapped& b) const;
    Preference preference = Preference::Nearer;
};

/// The best candidate, or nullptr. Unlike sorting, this is safe with inconsistent comparers.
const TrajectorySampleWrapped* FindBest(const TrajectoryCandidates& candidates, const TrajectoryComparer& comparer);

/// Interpolates between the four precalculated kicks that are closest to an elevation and a power.
class TrajectoryQuery {
public:
    /// The distance or height of the ball at `time`, which is in seconds or, if `isNormalizedTime` is true, a fraction
    /// of the flight. Empty if all four flights have ended by then.
    std::optional<float> QueryX(float time, bool isNormalizedTime) const {
        return Query(time, isNormalizedTime, &TrajectorySample::curveX);
    }
    std::optional<float> QueryY(float time, bool isNormalizedTime) const {
        return Query(time, isNormalizedTime, &TrajectorySample::curveY);
    }

private:
    friend class TrajectorySampleData;
    std::optional<float> Query(float time, bool isNormalizedTime, Curve TrajectorySample::*curve) const;

    std::array<const TrajectorySample*, 4> cornerSamples{};  // ordered by angle, then by power
    float powerLerp = 0, angleLerp = 0;
};

/// Simulated kicks of a ball: a precalculated grid of passes, and a cache of all other kicks requested so far.
class TrajectorySampleData {
public:
    explicit TrajectorySampleData(const KickRules& rules);

    static constexpr int AngleStep = 5, MaxAngle = 45, ShotPowerStep = 20;

    const std::vector<const TrajectorySample*>& GridSamples() const { return gridSamples; }
    /// The shortest distance at which a lob clears everybody's head.
    float LongPassMinDistance() const { return longPassMinDistance; }

    /// A kick of any elevation and power. Simulated on first use, then cached.
    const TrajectorySample& CreateSample(KickType type, int angle, int shotPowerPerc);
    /// The first precalculated pass that covers the distance before the ball gets too slow, or nullptr.
    const TrajectorySample* FindByDistance(float distance) const;
    const TrajectorySample* FindExact(int angle, int shotPowerPerc) const;

    enum class Reason { Unknown, OK, TooShort, TooLong, TooLow, TooHigh, InvalidType };
    struct Requirements {
        float distance = 0;
        float time = 0;         ///< earliest arrival in seconds; 0 for any
        float lobDistance = 0;  ///< distance at which the ball must clear somebody's head; 0 if nobody is in the way
        bool throwInMode = false;
    };
    struct CheckResult {
        Reason reason = Reason::Unknown;
        float distTime = -1;  ///< when the ball arrives, in seconds
    };
    static CheckResult CheckSample(const TrajectorySample& sample, const Requirements& requirements);

    /// Appends passes that cover a distance but arrive no earlier than `time`. Returns the number of passes appended.
    int FindByDistanceAndTime(float distance, float time, float lobDistance, TrajectoryCandidates& found);

    enum class Kind { Pass, ThrowIn, Corner };
    struct KickSearch {
        Kind kind = Kind::Pass;
        int minAngle = 0, maxAngle = 40;
        float distance = 0;
        int minResults = 1;  ///< stops after finding kicks for this many angles; 0 tries all angles
        TrajectoryComparer comparer = {};
    };
    /// Finds kicks that cover a distance, one for each elevation, and appends up to `minResults` of them. For each
    /// elevation, it chooses the best kick according to `comparer`, or the softest without a comparer. If there is no
    /// such kick, or if the distance is too short or too long for the search, it appends a predefined kick. Returns the
    /// number of kicks appended.
    int FindByInterpolation(const KickSearch& search, TrajectoryCandidates& found);

    /// Interpolates between the grid samples around an elevation in degrees and a power from 0 to 1.
    TrajectoryQuery QueryData(float angle, float shotPower) const;

private:
    struct Key {
        KickType type;
        int angle, power;
        auto operator<=>(const Key&) const = default;
    };
    struct EvaluatedSample {
        const TrajectorySample* sample;
        CheckResult verdict;
        bool IsSuitable(float time) const { return verdict.reason == Reason::OK && verdict.distTime > time; }
    };
    EvaluatedSample Evaluate(int angle, int shotPowerPerc, const Requirements& requirements);
    EvaluatedSample FindSofterKick(const TrajectorySample& early, const Requirements& requirements, bool hasSofter);
    void FindRecusive(const KickSearch& search, int angle);

    const KickRules& rules;
    std::map<Key, TrajectorySample> samples;
    std::vector<const TrajectorySample*> gridSamples;  // the grid, ordered by angle, then by power
    float longPassMinDistance = -1;
    TrajectoryCandidates reachingCandidates;  // the candidates of one elevation, used by FindRecusive
};

}  // namespace Corvane::KeldarFootball
