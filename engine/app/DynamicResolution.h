#pragma once

#include "engine/base/Clock.h"

namespace Corvane::Engine {

/// Lowers the resolution of the 3D world if the GPU is too slow. Each change is visible, so there are at most three.
class DynamicResolution {
public:
    /// Returns the resolution of the 3D world, as a fraction of the screen's width and height. Call this for each
    /// rendered frame. `elapsed` is the time since the previous frame, and `cpuTime` is the part of it that the game
    /// itself used, both in seconds.
    float UpdateScale(double elapsed, double cpuTime);

    double refreshPeriod = Clock::kFrameTime;  ///< expected time between two rendered frames, in seconds

private:
    int level = 0;
    bool hasHelped = false, isSettled = false;
    // The time since the last decision, and the mean frame time at full resolution, both in refresh periods.
    double elapsedPeriods = 0, fullResolutionMean = 0;
    int frameCount = 0;
};

}  // namespace Corvane::Engine
