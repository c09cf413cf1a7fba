#pragma once

#include "game/training/host/PratciseCheckpoint.h"

namespace Corvane::KeldarFootball {

/// A footballer who has left his zone with the ball. The zone turns red behind him, and he has a moment to come back,
/// or to pass from there: who turns to a team-mate with the stick takes some steps towards him.
class StepOutside {
public:
    void Begin(PratciseCheckpoint& zone) {
        zone.RedColors();
        left = &zone;
        seconds = 0;
    }
    /// To be called when he enters a zone again.
    void EndIn(const PratciseCheckpoint& zone) {
        if (&zone == left) End();
    }
    /// To be asked every frame, with its seconds. A pass ends the step.
    bool LastsTooLong(bool hasPassed, float dt) {
        constexpr float kLongest = 1.5f;
        if (left && hasPassed) End();
        if (left) seconds += dt;
        return left && seconds > kLongest;
    }

private:
    void End() {
        left->GreenColors();
        left = nullptr;
    }

    Ref<PratciseCheckpoint> left;  // none while he is inside
    float seconds = 0;
};

}  // namespace Corvane::KeldarFootball
