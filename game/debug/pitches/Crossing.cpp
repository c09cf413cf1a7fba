#include "game/debug/pitches/Crossing.h"

#include "game/pitch/ball/BallController.h"
#include "game/pitch/flight/BallTrajectory.h"

namespace Corvane::KeldarFootball {

Vec3 PredictGoalLineCrossing(const Branka& goal) {
    const BallController& ball = *BallController::Instance();
    const BallMovement& flight = *ball.Movement();
    Vec3 crossing = ball.Position();
    const BallTrajectory path(flight.DefaultPhysicsProperties(), KickType::Shot);
    path.KdeSkonci(
        ball.Position(), flight.Velocity(), [](const BallTrajectoryPoint&) {},
        [&](Vec3 next) {
            crossing = next;
            return goal.IsGoalX(next, false);
        });
    return crossing;
}

}  // namespace Corvane::KeldarFootball
