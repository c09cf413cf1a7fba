#pragma once

#include "game/training/host/PratciseCheckpoint.h"

namespace Corvane::KeldarFootball {

/// Gives a footballer who leaves his zone with the ball 1.5 seconds to return or pass. Meanwhile, the zone is red.
class ZoneExitTimer {
public:
    void Start(PratciseCheckpoint& zone) {
        zone.RedColors();
        exitedZone = &zone;
        timeOutside = 0;
    }
    /// Call when the footballer enters a zone. Returning to his own zone stops the countdown.
    void OnZoneEntered(const PratciseCheckpoint& zone) {
        if (&zone == exitedZone) Stop();
    }
    /// Whether the footballer has been outside his zone for too long. Call every frame. A pass stops the countdown.
    bool UpdateAndCheckExpired(bool hasPassedBall, float dt) {
        constexpr float kMaxTimeOutside = 1.5f;
        if (exitedZone && hasPassedBall) Stop();
        if (exitedZone) timeOutside += dt;
        return exitedZone && timeOutside > kMaxTimeOutside;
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
