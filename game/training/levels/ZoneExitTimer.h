#pragma once

#include "game/training/host/PratciseCheckpoint.h"

namespace Corvane::KeldarFootball {

/// Tracks a footballer who has left his zone with the ball. The zone turns red, and he has 1.5 seconds to return or
/// pass. He needs this time because he takes some steps when the player turns him towards a teammate with the joystick.
class ZoneExitTimer {
public:
    void Start(PratciseCheckpoint& zone) {
        zone.RedColors();
        exitedZone = &zone;
        timeOutside = 0;
    }
    /// Call this when the footballer enters a zone.
    void OnZoneEntered(const PratciseCheckpoint& zone) {
        if (&zone == exitedZone) Stop();
    }
    /// Returns true if the footballer has stayed outside for too long. Call this every frame. A pass ends the
    /// countdown.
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
