#pragma once

#include "game/training/host/PratciseData.h"

namespace Corvane::KeldarFootball {

class Branka;
class TackleLine;

/// One shot a try at the right goal.
struct ShotWatch {
    Ref<Branka> goal;

    /// Whether a free ball may still go in. One that comes back fast is given a chance near the goal.
    bool IsPromising(const BallController& ball) const;
    /// A line of the aim, for those who shoot by button.
    void DrawAim(TackleLine* line, const BallController& ball, float length) const;
    /// So long that it ends before the goal.
    float AimLength(const SoccerPlayer& shooter) const;
};

}  // namespace Corvane::KeldarFootball
