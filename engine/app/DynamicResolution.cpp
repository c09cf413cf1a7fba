#include "engine/app/DynamicResolution.h"

#include <algorithm>
#include <utility>

namespace Corvane::Engine {

namespace {
constexpr float kShares[] = {1, 0.75f, 0.55f};
constexpr int kLast = 2;
// In refresh periods of the display.
constexpr double kJudged = 120;  ///< length of a measurement
constexpr double kStumble = 4;   ///< limit for a single long image, e.g. when something is loaded
constexpr double kLate = 1.2, kFarTooLate = 2.2;
constexpr double kHelps = 0.85;  ///< a lower resolution helps below this share of the time
}  // namespace

float DynamicResolution::UpdateScale(double passed, double own) {
    if (isSettled || own > period / 2) return kShares[step];
    periods += std::min(passed / period, kStumble);
    ++pictures;
    if (periods < kJudged) return kShares[step];
    const double mean = std::exchange(periods, 0) / std::exchange(pictures, 0);
    const bool isFar = mean > kFarTooLate;
    if (mean < kLate) {
        hasHelped = step > 0;
    } else if (step < kLast) {
        if (step == 0) atFirst = mean;
        step = isFar ? kLast : step + 1;
    } else {
        // If the lowest resolution doesn't help, the GPU isn't the cause: phones limit the display to 30 fps to save
        // power.
        isSettled = true;
        if (!hasHelped && !isFar && mean > kHelps * atFirst) step = 0;
    }
    return kShares[step];
}

}  // namespace Corvane::Engine
