#include "engine/app/DynamicResolution.h"

#include <algorithm>
#include <utility>

namespace Corvane::Engine {

namespace {
constexpr float kScales[] = {1, 0.75f, 0.55f};
constexpr int kLowestLevel = 2;
// In refresh periods of the display:
constexpr double kMeasuredPeriods = 120;  ///< length of a measurement
constexpr double kMaxHitch = 4;  ///< a single long image, e.g. when something is loaded, counts as this at most
constexpr double kSlow = 1.2, kVerySlow = 2.2;
constexpr double kHelpfulRatio = 0.85;  ///< a lower resolution helps if it reduces the time to this fraction
}  // namespace

float DynamicResolution::UpdateScale(double elapsed, double cpuTime) {
    if (isSettled || cpuTime > period / 2) return kScales[step];
    periods += std::min(elapsed / period, kMaxHitch);
    ++pictures;
    if (periods < kMeasuredPeriods) return kScales[step];
    const double mean = std::exchange(periods, 0) / std::exchange(pictures, 0);
    const bool isVerySlow = mean > kVerySlow;
    if (mean < kSlow) {
        hasHelped = step > 0;
    } else if (step < kLowestLevel) {
        if (step == 0) atFirst = mean;
        step = isVerySlow ? kLowestLevel : step + 1;
    } else {
        // If even the lowest resolution doesn't help, the GPU isn't the cause: phones limit the display to 30 fps to
        // save power.
        isSettled = true;
        if (!hasHelped && !isVerySlow && mean > kHelpfulRatio * atFirst) step = 0;
    }
    return kScales[step];
}

}  // namespace Corvane::Engine
