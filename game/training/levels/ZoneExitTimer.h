#pragma once

#include "game/training/host/PratciseCheckpoint.h"

namespace Corvane::KeldarFootball {

/// Limits how long a footballer may leave his zone with the ball. The zone turns red, and he has 1.5 seconds to return
/// or pass. This allows for the steps that he takes when the player turns him with the joystick.
class ZoneExitTimer {
public:
    void Start(PratciseCheckpoint& zone) {
        zone.RedColors();
        exitedZone = &zone;
        timeOutside = 0;
    }
    /// Call when the footballer enters a zone. Stops the countdown if it is his own.
    void OnZoneEntered(const PratciseCheckpoint& zone) {
        if (&zone == exitedZone) Stop();
    }
    /// Returns whether the footballer has been outside for too long. Call every frame. A pass stops the countdown.
    bool Update(bool hasPassed, float dt) {
        constexpr float kLongest = 1.5f;
        if (exitedZone && hasPassed) Stop();
        if (exitedZone) timeOutside += dt;
        return exitedZone && timeOutside > kLongest;
    }

private:
    void Stop() {
        exitedZone->GreenColors();
        exitedZone = nullptr;
    }

    Ref<PratciseCheckpoint> exitedZone;  // the zone that he has left; nullptr while he is inside
    float timeOutside = 0;
};

}  // namespace Corvane::KeldarFootball
