#pragma once

#include "game/pitch/ball/BallController.h"

namespace Corvane::KeldarFootball {

/// The trajectory of a pass with any elevation and power, interpolated between the four nearest rows of the ball's
/// trajectory table.
class TrajectorySamples {
public:
    TrajectorySamples(const BallController& ball, float angle, float shotPower)
        : query(ball.TrajectoryData().QueryData(angle, shotPower)) {}

    /// The horizontal distance that the ball travels before it stops, in units.
    float Distance() const { return query.QueryX(1, true).value_or(0); }
    /// Returns points along the trajectory, from the kick to where the ball stops.
    std::vector<Vec3> Path(Vec3 from, Vec3 direction) const;

private:
    TrajectoryQuery query;
};

}  // namespace Corvane::KeldarFootball
