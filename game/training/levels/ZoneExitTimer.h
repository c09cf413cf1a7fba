#pragma once

#include "game/training/host/PratciseCheckpoint.h"

namespace Corvane::KeldarFootball {

/// Tracks a footballer who has left his zone with the ball. The zone turns red, and he has 1.5 seconds to return or
/// pass. He needs this time because he takes some steps when the player turns him towards a teammate with the joystick.
class ZoneExitTimer {
public:
    void Begin(PratciseCheckpoint& zone) {
        zone.RedColors();
        left = &zone;
        seconds = 0;
    }
    /// Call this when the footballer enters a zone.
    void EndIn(const PratciseCheckpoint& zone) {
        if (&zone == left) End();
    }
    /// Call this every frame. True if he stays outside for too long. A pass ends the countdown.
    bool Update(bool hasPassed, float dt) {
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

    Ref<PratciseCheckpoint> left;  // nullptr while he is inside
    float seconds = 0;
};

}  // namespace Corvane::KeldarFootball
