#pragma once

#include "engine/base/Clock.h"

namespace Corvane::Engine {

/// Lowers the rendering resolution of the 3D world if the GPU is too slow. Changes it at most three times, because each
/// change is visible.
class DynamicResolution {
public:
    /// The rendering resolution of the 3D world, as a fraction of the screen's width and height. Call once per rendered
    /// frame. `elapsed` is the time since the previous frame, and `cpuTime` the part of it that the game used on the
    /// CPU, both in seconds.
    float UpdateScale(double elapsed, double cpuTime);

    double refreshPeriod = Clock::kFrameTime;  ///< expected time between two rendered frames, in seconds

private:
    int scaleIndex = 0;
    bool hasLowerScaleHelped = false, isSettled = false;
    // Time since the last decision and mean frame time at full resolution, both in refresh periods of the display.
    double elapsedPeriods = 0, fullResolutionFrameTime = 0;
    int frameCount = 0;
};

}  // namespace Corvane::Engine
