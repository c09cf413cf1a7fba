#include "engine/app/DynamicResolution.h"

#include <algorithm>
#include <utility>

namespace Corvane::Engine {

namespace {
constexpr float kScales[] = {1, 0.75f, 0.55f};
constexpr int kLowestScaleIndex = 2;
// All durations are in refresh periods of the display.
constexpr double kMeasuredPeriods = 120;  ///< length of a measurement
constexpr double kMaxHitch = 4;           ///< upper limit for a single long frame, e.g. when something is loaded
constexpr double kSlow = 1.2, kVerySlow = 2.2;
constexpr double kHelpfulRatio = 0.85;  ///< a lower resolution helps if it reduces the frame time to this fraction
}  // namespace

float DynamicResolution::UpdateScale(double elapsed, double cpuTime) {
    if (isSettled || cpuTime > refreshPeriod / 2) return kScales[scaleIndex];
    elapsedPeriods += std::min(elapsed / refreshPeriod, kMaxHitch);
    ++frameCount;
    if (elapsedPeriods < kMeasuredPeriods) return kScales[scaleIndex];
    const double mean = std::exchange(elapsedPeriods, 0) / std::exchange(frameCount, 0);
    const bool isVerySlow = mean > kVerySlow;
    if (mean < kSlow) {
        hasLowerScaleHelped = scaleIndex > 0;
    } else if (scaleIndex < kLowestScaleIndex) {
        if (scaleIndex == 0) fullResolutionFrameTime = mean;
        scaleIndex = isVerySlow ? kLowestScaleIndex : scaleIndex + 1;
    } else {
        // If even the lowest resolution doesn't help, the GPU isn't the bottleneck, so return to full resolution. For
        // example, some phones limit the display to 30 fps to save power.
        isSettled = true;
        if (!hasLowerScaleHelped && !isVerySlow && mean > kHelpfulRatio * fullResolutionFrameTime) scaleIndex = 0;
    }
    return kScales[scaleIndex];
}

}  // namespace Corvane::Engine
