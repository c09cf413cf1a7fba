#pragma once

#include "engine/base/Clock.h"

namespace Corvane::Engine {

/// Chooses the world's resolution: lower if the GPU is too slow for the full one. The player sees each change, so there
/// are three at most.
class DynamicResolution {
public:
    /// Call this for each image of the world. `passed` is the time since the last one, `own` the part that the program
    /// itself needed, in seconds. Returns a fraction of the screen's width and height.
    float UpdateScale(double passed, double own);

    double period = Clock::kFrame;  ///< expected time between two images, in seconds

private:
    int step = 0;
    bool hasHelped = false, isSettled = false;
    double periods = 0, atFirst = 0;  // refresh periods since the last decision; mean per image at full resolution
    int pictures = 0;
};

}  // namespace Corvane::Engine
