#include "engine/app/Pacer.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/base/Clock.h"

namespace Corvane::Engine {

namespace {
constexpr double kMostOwed = 4 * Clock::kFrame;
constexpr double kJitter = 0.25;  ///< of a period, by which the moments of pictures are off
constexpr double kRounding = 1e-6;
constexpr double kStumble = 2.5;  ///< periods
}  // namespace

Pacer::Pacer(double refreshPeriod) : period(refreshPeriod) {
    // A display of about 60 a second sets the pace: nobody sees a thousandth, everybody sees a frame shown twice.
    if (std::abs(period - Clock::kFrame) < 0.02 * Clock::kFrame) period = Clock::kFrame;
}

int Pacer::FramesFor(double seconds) {
    const double least = std::max(period, Clock::kFrame);
    const bool isLong = seconds > kStumble * least;
    if (!std::exchange(wasLong, isLong) && isLong) seconds = least;
    const double periods = std::round(seconds / period);
    if (periods >= 1 && std::abs(seconds - periods * period) < kJitter * period) seconds = periods * period;
    owed = std::min(owed + seconds, kMostOwed);
    const int frames = int(owed / Clock::kFrame + kRounding);
    owed = std::max(owed - frames * Clock::kFrame, 0.0);
    return frames;
}

}  // namespace Corvane::Engine
