#pragma once

#include "engine/base/Clock.h"

namespace Corvane::Engine {

/// Lowers the resolution of the 3D world if the GPU is too slow. Each change is visible, so there are three at most.
class DynamicResolution {
public:
    /// Call this for each image of the world. `elapsed` is the time since the last one, `cpuTime` the part that the
    /// program itself used, in seconds. Returns a fraction of the screen's width and height.
    float UpdateScale(double elapsed, double cpuTime);

    double refreshPeriod = Clock::kFrameTime;  ///< expected time between two images, in seconds

private:
    int level = 0;
    bool hasHelped = false, isSettled = false;
    double elapsedPeriods = 0,
           fullResolutionMean = 0;  // refresh periods since the last decision; mean per image at full resolution
    int imageCount = 0;
};

}  // namespace Corvane::Engine
