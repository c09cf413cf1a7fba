#pragma once

#include "game/training/host/PratciseData.h"

namespace Corvane::KeldarFootball {

class Branka;
class TackleLine;

/// Shows where a shot at the right-hand goal would go.
struct ShotAim {
    Ref<Branka> goal;

    /// Draws the aim line for players who shoot with a button. `line` may be nullptr.
    void DrawLine(TackleLine* line, const BallController& ball, float length) const;
    /// Returns the length at which the aim line ends in front of the goal.
    float LineLength(const SoccerPlayer& shooter) const;
};

}  // namespace Corvane::KeldarFootball
