#pragma once

#include "engine/animation/Curve.h"
#include "game/foundation/basics/Core.h"
#include "game/pitch/flight/KickPhysics.h"

namespace Corvane::KeldarFootball {

/// A step of a simulated flight.
struct BallTrajectoryPoint {
    Vec3 position{0};
    float velocityMag = 0;  ///< squared speed before the step
    float time = 0;         ///< seconds since the kick
    bool rolling = false;
};

/// The simulated flight of a kick, stored as curves over time.
struct TrajectorySample {
    int angle = 0;          ///< elevation of the kick in degrees
    int shotPowerPerc = 0;  ///< power of the kick in percent
    float distance = 0;     ///< distance covered until the ball stops
    /// Times in seconds: the ball stays below head height from `startRollTime` on, and is too slow to be received from
    /// `midRollTime` on.
    float startRollTime = 0, midRollTime = 0;
    float firstBounceTime = 0;
    float maxY = 0;                 ///< maximum height, relative to a ball on the ground
    float longPassMinDistance = 0;  ///< distance at which the ball first rises above head height; 0 if it never does
    Curve curveX, curveY;           ///< distance, and height relative to a ball on the ground

    float Duration() const { return curveY.EndTime(); }
    float MaxY() const { return maxY; }
    /// The distance to the first bounce.
    float FirstBounceDistance() const { return curveX.Evaluate(firstBounceTime); }
    /// The height of the ball after it has covered `coveredDistance`.
    float HeightAtDistance(float coveredDistance) const;
};

/// Simulates the flight of a ball with the same time steps as in the game, but without obstacles.
class BallTrajectory {
public:
    explicit BallTrajectory(const BallPhysicsProperties& ball, KickType kickType = KickType::Pass)
        : ball(ball), kickType(kickType) {}

    struct Endpoint {
        Vec3 position{0};
        float time = 0;
    };
    /// Simulates the flight and returns its endpoint. Calls `onStep` after each step, and stops early if `shouldStop`
    /// returns true for the next position.
    template <class Step, class Condition>
    Endpoint KdeSkonci(Vec3 position, Vec3 velocity, Step&& onStep, Condition&& shouldStop) const;
    Endpoint KdeSkonci(Vec3 position, Vec3 velocity) const;

    /// The maximum number of steps, in case nothing slows the ball down.
    static constexpr int kMaxSteps = 20000;

private:
    struct BallState {
        Vec3 position, velocity;
        float gravity;
        bool isInAir;
    };
    /// Advances the flight by one time step. Returns the squared speed before the step, and whether the ball is
    /// sliding.
    std::pair<float, bool> Advance(BallState& state) const;
    void HandleLanding(BallState& state, Vec3 previousPosition) const;

    BallPhysicsProperties ball;
    KickType kickType;
};

/// Simulates a kick along +x. `angle` is its elevation in degrees, `shotPowerPerc` its power in percent. A throw-in
/// starts at the height of the hands.
TrajectorySample CreateSample(const KickPhysics& kickPhysics, KickType kickType, int angle, int shotPowerPerc);

template <class Step, class Condition>
BallTrajectory::Endpoint BallTrajectory::KdeSkonci(Vec3 position, Vec3 velocity, Step&& onStep,
                                                   Condition&& shouldStop) const {
    BallState flight{position, velocity, FlightGravity(ball, kickType), velocity.y != 0};
    const int maxSteps = ball.maxIterations > 0 ? std::min(ball.maxIterations, kMaxSteps) : kMaxSteps;
    float time = 0;
    for (int count = 1;; ++count) {
        const auto [squaredSpeed, isSliding] = Advance(flight);
        time += ball.timeStep;
        if (shouldStop(flight.position) || squaredSpeed < ball.stopSqrMag) break;
        HandleLanding(flight, position);
        if (count == maxSteps) break;
        onStep(BallTrajectoryPoint{flight.position, squaredSpeed, time, !isSliding && !flight.isInAir});
        position = flight.position;
    }
    return {FootballMath::PriesecnikY(position, flight.position, Core::BallZeroY), time};
}

}  // namespace Corvane::KeldarFootball
