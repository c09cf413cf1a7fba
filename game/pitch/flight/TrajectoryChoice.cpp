// Determines which kicks are suitable for a pass, and which of two kicks is better.

#include "game/pitch/flight/TrajectorySampleData.h"

namespace Corvane::KeldarFootball {

// ---- Suitability ----

namespace {

using CheckStatus = TrajectorySampleData::CheckStatus;
using Requirements = TrajectorySampleData::Requirements;
using Verdict = TrajectorySampleData::CheckResult;

/// Checks whether a simulated kick meets the requirements for a pass.
class SampleEvaluator {
public:
    SampleEvaluator(const TrajectorySample& sample, const Requirements& requirements)
        : sample(sample), requirements(requirements), isLob(sample.MaxY() > Core::LongPassYThreshold) {}

    Verdict Evaluate() {
        if (const CheckStatus rejection = CheckWhole(); rejection != CheckStatus::Unknown) return {rejection, -1};
        const float window = std::max((isLob ? 1.5f : 2.0f) * requirements.minArrivalTime, 0.5f);
        const auto& keys = sample.curveX.Keys();
        for (size_t i = 0; i < keys.size(); ++i) {
            if (requirements.minArrivalTime > 0 && keys[i].time > window) SetStatus(CheckStatus::TooLong);
            if (isLob) TrackHeight(keys[i].time);
            if (keys[i].value > requirements.distance) {
                distTime = i ? TimeAt(keys[i - 1], keys[i], requirements.distance) : keys[i].time;
                if (TryFinish()) break;
            }
            if (i && requirements.obstacleDistance > 0 && !isAboveAll &&
                keys[i].value > requirements.obstacleDistance) {
                CheckLob(TimeAt(keys[i - 1], keys[i], requirements.obstacleDistance));
            }
        }
        return {status, distTime};
    }

private:
    /// Checks the flight as a whole. Returns the reason why it is unsuitable, or Unknown if it has to be checked in
    /// detail.
    CheckStatus CheckWhole() const {
        if (sample.distance < requirements.distance) return CheckStatus::TooShort;
        if (requirements.minArrivalTime <= 0 && sample.curveX.Evaluate(sample.midRollTime) < requirements.distance)
            return CheckStatus::TooShort;
        if (!isLob) {
            if (requirements.obstacleDistance > 0) return CheckStatus::InvalidType;
            return requirements.minArrivalTime > 0 && sample.midRollTime < requirements.minArrivalTime
                       ? CheckStatus::TooShort
                       : CheckStatus::Unknown;
        }
        if (requirements.obstacleDistance > 0 && requirements.obstacleDistance < sample.longPassMinDistance)
            return CheckStatus::TooLow;
        const bool restsTooEarly =
            sample.midRollTime <= sample.firstBounceTime || requirements.minArrivalTime > sample.midRollTime;
        return requirements.minArrivalTime > sample.firstBounceTime && restsTooEarly ? CheckStatus::TooShort
                                                                                     : CheckStatus::Unknown;
    }

    static float TimeAt(const CurveKey& from, const CurveKey& to, float distance) {
        return Lerp(from.time, to.time, InverseLerp(from.value, to.value, distance));
    }

    /// Sets the result of the check, unless an earlier call has already set it.
    void SetStatus(CheckStatus value) {
        if (status == CheckStatus::Unknown) status = value;
    }

    /// Rejects a lob that has bounced twice.
    void TrackHeight(float time) {
        if (time <= sample.firstBounceTime || hasBouncedAgain) return;
        const float height = sample.curveY.Evaluate(time);
        if (height < lastHeight) {
            isFalling = true;
        } else if (isFalling && height > lastHeight) {
            hasBouncedAgain = true;
            SetStatus(CheckStatus::TooShort);
        }
        lastHeight = height;
    }

    void CheckLob(float time) {
        if (sample.curveY.Evaluate(time) < Core::LongPassYThreshold)
            SetStatus(CheckStatus::TooLow);
        else
            isAboveAll = true;
    }

    /// Sets the result once the ball has covered the required distance. Returns false if the ball can't be received at
    /// that point, so the search has to continue.
    bool TryFinish() {
        if (!isLob) return SetStatus(CheckStatus::OK), true;
        const float height = sample.curveY.Evaluate(distTime);
        if (requirements.throwInMode) {
            constexpr float kChest = Core::PlayerHeight * 0.5f;
            if (isFalling) return SetStatus(CheckStatus::TooShort), true;
            return height < kChest && (SetStatus(CheckStatus::OK), true);
        }
        if (hasBouncedAgain) return true;
        if (height >= Core::LongPassYThreshold) return SetStatus(CheckStatus::TooHigh), true;
        return (requirements.obstacleDistance <= 0 || isAboveAll) && (SetStatus(CheckStatus::OK), true);
    }

    const TrajectorySample& sample;
    const Requirements& requirements;
    const bool isLob;
    CheckStatus status = CheckStatus::Unknown;
    float distTime = -1;
    float lastHeight = -1;  // since the first bounce
    bool isFalling = false, hasBouncedAgain = false;
    bool isAboveAll = false;
};

}  // namespace

TrajectorySampleData::CheckResult TrajectorySampleData::CheckSample(const TrajectorySample& sample,
                                                                    const Requirements& requirements) {
    return SampleEvaluator(sample, requirements).Evaluate();
}

// ---- Comparison ----

namespace {

int OrderOf(float a, float b) { return a < b ? -1 : a > b; }

bool IsWing(const TeamFormationPosition& position) {
    const bool isAside = position.side == TeamPositionSide::Left || position.side == TeamPositionSide::Right;
    return isAside && position.type != TeamPositionType::Attacker;
}

bool IsLong(const TrajectorySampleWrapped& candidate) { return candidate.sample->MaxY() > Core::LongPassYThreshold; }

}  // namespace

bool PassSampleComparer(const TrajectorySampleWrapped& a, const TrajectorySampleWrapped& b) {
    return a.distTime < b.distTime;
}

const TrajectorySampleWrapped* FindBest(const TrajectoryCandidates& candidates, const TrajectoryComparator& isBetter) {
    const auto best = std::ranges::min_element(candidates, isBetter);
    return best == candidates.end() ? nullptr : &*best;
}

SampleComparer::SampleComparer(const TeamFormationPosition& passer, const TeamFormationPosition& receiver,
                               bool forwardPass) {
    const bool fromWing = IsWing(passer), toWing = IsWing(receiver);
    const bool isSameSide = passer.attackingPosition.z * receiver.attackingPosition.z > 0;
    const bool isForward = forwardPass || (fromWing && receiver.type == TeamPositionType::Attacker);
    if (!fromWing && !toWing) {
        preference = Preference::Low;
    } else if (!fromWing) {
        preference = !isSameSide && isForward ? Preference::High : Preference::Nearer;
    } else if (toWing) {
        preference = !isSameSide ? Preference::High : isForward ? Preference::Nearer : Preference::Low;
    } else if (isForward) {
        preference = isSameSide ? Preference::Low : Preference::High;
    }
}

int SampleComparer::Compare(const TrajectorySampleWrapped& a, const TrajectorySampleWrapped& b) const {
    constexpr float kMaxDelay = 0.15f;  // in seconds after the receiver's arrival
    if (a.isIntercepted != b.isIntercepted) return a.isIntercepted ? 1 : -1;
    const float lateA = a.distTime - a.desiredTime, lateB = b.distTime - b.desiredTime;
    if (lateA < kMaxDelay && lateB < kMaxDelay) {
        const bool hasPlace = a.distanceToPosition > 0 || b.distanceToPosition > 0;
        const int order = hasPlace ? CompareByFormation(a, b) : b.sample->shotPowerPerc - a.sample->shotPowerPerc;
        if (order) return order;
    }
    return OrderOf(lateA, lateB);
}

int SampleComparer::CompareByFormation(const TrajectorySampleWrapped& a, const TrajectorySampleWrapped& b) const {
    if (preference != Preference::Nearer && IsLong(a) != IsLong(b)) {
        return IsLong(a) == (preference == Preference::High) ? -1 : 1;
    }
    return OrderOf(a.distanceToPosition, b.distanceToPosition);
}

}  // namespace Corvane::KeldarFootball
