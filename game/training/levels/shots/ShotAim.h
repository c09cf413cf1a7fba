#pragma once

#include "game/training/host/PratciseData.h"

namespace Corvane::KeldarFootball {

class Branka;
class TackleLine;

/// Shows where a shot at the right goal would go.
struct ShotAim {
    Ref<Branka> goal;

    /// Draws the aim as a line, for players who shoot with a button. `line` may be nullptr.
    void DrawLine(TackleLine* line, const BallController& ball, float length) const;
    /// The length for DrawLine at which the line ends in front of the goal.
    float LineLength(const SoccerPlayer& shooter) const;
};

}  // namespace Corvane::KeldarFootball
