#include "game/pitch/flight/BallTrajectory.h"

namespace Corvane::KeldarFootball {

// ---- Flight ----

std::pair<float, bool> BallTrajectory::Advance(BallState& state) const {
    const float squaredSpeed = glm::dot(state.velocity, state.velocity);
    const bool isSliding = !state.isInAir && squaredSpeed > ball.maxRollingSpeed * ball.maxRollingSpeed;
    if (isSliding && ball.upwardSpeedWhileSliding > 0) {
        state.velocity.y = ball.upwardSpeedWhileSliding;
        state.isInAir = true;
    }
    const float drag = state.isInAir ? ball.drag : isSliding ? ball.slipDrag : ball.rollDrag;
    const float gravity = state.isInAir ? state.gravity : 0;
    state.velocity = FootballMath::PhysicsStep(state.velocity, gravity, drag, ball.timeStep, state.isInAir);
    state.position += state.velocity * ball.timeStep;
    return {squaredSpeed, isSliding};
}

void BallTrajectory::HandleLanding(BallState& state, Vec3 previousPosition) const {
    if (!state.isInAir || state.position.y >= Core::BallZeroY) return;
    state.velocity = FootballMath::ApplyRestitution(state.velocity, kUp, ball.restitutionKoef);
    state.position = FootballMath::PriesecnikY(previousPosition, state.position, Core::BallZeroY);
    state.position.y = Core::BallZeroY;
    state.isInAir = std::abs(state.velocity.y) > ball.bounceYThreshold;
    if (!state.isInAir) state.velocity.y = 0;
}

BallTrajectory::Endpoint BallTrajectory::KdeSkonci(Vec3 position, Vec3 velocity) const {
    return KdeSkonci(
        position, velocity, [](const BallTrajectoryPoint&) {}, [](Vec3) { return false; });
}

// ---- Samples ----

float TrajectorySample::HeightAtDistance(float coveredDistance) const {
    const auto& keys = curveX.Keys();
    const auto next = std::ranges::lower_bound(keys, coveredDistance, {}, &CurveKey::value);
    if (next == keys.begin() || next == keys.end()) return Core::BallZeroY;
    const CurveKey& previous = *std::prev(next);
    return Core::BallZeroY +
           curveY.Evaluate(Lerp(previous.time, next->time, InverseLerp(previous.value, next->value, coveredDistance)));
}

namespace {

/// Records a simulated kick as curves, with as few keyframes as possible.
class SampleRecorder {
public:
    SampleRecorder(int angle, int shotPowerPerc, float startHeight, float midRollingVelocity, float timeStep)
        : heightStep(0.01f * (1 + 4 * Clamp01(float(angle) / 40)) * (1 + 19 * Clamp01(float(shotPowerPerc) / 100))),
          squaredMidRolling(midRollingVelocity * midRollingVelocity),
          timeStep(timeStep) {
        xKeys.emplace_back(0, 0);
        yKeys.emplace_back(0, startHeight);
    }

    void Add(const BallTrajectoryPoint& point) {
        time = point.time;
        const float height = std::max(point.position.y - Core::BallZeroY, 0.0f);
        FollowRolling(point);
        FollowHeight(height, point.position.x);
        AddKeys(point.position.x, height);
    }

    TrajectorySample Finish(Vec3 end) {
        if (course != Course::Start) yKeys.push_back(extreme);
        xKeys.emplace_back(time + timeStep, end.x);
        yKeys.emplace_back(time + timeStep, end.y - Core::BallZeroY);
        std::ranges::stable_sort(yKeys, {}, &Vec2::x);

        TrajectorySample sample;
        sample.distance = end.x;
        sample.startRollTime = startRollTime.value_or(0);
        sample.midRollTime = midRollTime;
        sample.firstBounceTime = firstBounceTime.value_or(0);
        sample.maxY = maxY;
        sample.longPassMinDistance = longPassMinDistance.value_or(0);
        sample.curveX = Curve::Linear(xKeys);
        sample.curveY = Curve::Linear(yKeys);
        return sample;
    }

private:
    enum class Course { Start, Rising, Falling };

    void FollowRolling(const BallTrajectoryPoint& point) {
        if (!isRolling && !point.rolling) return;
        const bool isFast = point.velocityMag > squaredMidRolling;
        if (!isRolling && isFast && !startRollTime) startRollTime = time;
        if (!isRolling || isFast) midRollTime = time;
        isRolling = true;
    }

    void FollowHeight(float height, float distance) {
        if (course == Course::Falling) {
            if (height > extreme.y)
                Bounce(height);
            else if (height < extreme.y)
                extreme = {time, height};
            return;
        }
        if (height < extreme.y) return PassApex(height);
        if (height == extreme.y) return;
        if (course == Course::Start) lastBounceTime = time;
        course = Course::Rising;
        extreme = {time, height};
        maxY = std::max(maxY, height);
        if (!longPassMinDistance && height > Core::LongPassYThreshold) longPassMinDistance = distance;
    }
    void Bounce(float height) {
        yKeys.push_back(extreme);
        course = Course::Rising;
        extreme = {time, height};
        lastBounceTime = time;
        if (!firstBounceTime) firstBounceTime = time;
    }
    void PassApex(float height) {
        yKeys.push_back(extreme);
        course = Course::Falling;
        if (extreme.y < Core::LongPassYThreshold && !startRollTime) startRollTime = lastBounceTime;
        extreme = {time, height};
    }

    void AddKeys(float distance, float height) {
        constexpr float kDistanceStep = 1;
        if (std::abs(distance - xKeys.back().y) > kDistanceStep && time - xKeys.back().x > timeStep * 1.5f) {
            xKeys.emplace_back(time, distance);
        }
        if (std::abs(height - lastHeight) > heightStep) {
            yKeys.emplace_back(time, height);
            lastHeight = height;
        }
    }

    const float heightStep, squaredMidRolling, timeStep;
    std::vector<Vec2> xKeys, yKeys;  // time and value
    float time = 0, lastHeight = 0;
    Course course = Course::Start;
    Vec2 extreme{0};  // time and height of the latest apex or bounce so far
    float lastBounceTime = 0, midRollTime = 0, maxY = 0;
    std::optional<float> startRollTime, firstBounceTime, longPassMinDistance;
    bool isRolling = false;
};

}  // namespace

TrajectorySample CreateSample(const KickPhysics& kickPhysics, KickType kickType, int angle, int shotPowerPerc) {
    const float startY = kickType == KickType::ThrowIn ? Core::ThrowinBallY : Core::BallZeroY;
    const Vec3 velocity = kickPhysics.GetAngleShotVelocity({0, float(angle)}, float(shotPowerPerc) / 100, kickType);
    SampleRecorder recorder(angle, shotPowerPerc, startY - Core::BallZeroY, kickPhysics.midRollingVelocity,
                            kickPhysics.ball.timeStep);
    const auto end = BallTrajectory(kickPhysics.ball, kickType)
                         .KdeSkonci(
                             {0, startY, 0}, velocity, [&](const BallTrajectoryPoint& point) { recorder.Add(point); },
                             [](Vec3) { return false; });
    TrajectorySample sample = recorder.Finish(end.position);
    sample.angle = angle;
    sample.shotPowerPerc = shotPowerPerc;
    return sample;
}

}  // namespace Corvane::KeldarFootball
