#pragma once

#include "game/training/host/PratciseData.h"

namespace Corvane::KeldarFootball {

class Branka;
class TackleLine;

/// Shows the direction of a shot at the right-hand goal.
struct ShotAim {
    Ref<Branka> goal;

    /// Draws a line of the given length from the ball in the shooter's direction. Does nothing if `line` is null.
    void DrawLine(TackleLine* line, const BallController& ball, float length) const;
    /// The length of an aim line that ends just in front of the goal.
    float LineLength(const SoccerPlayer& shooter) const;
};

}  // namespace Corvane::KeldarFootball
