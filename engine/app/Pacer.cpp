#include "engine/app/Pacer.h"

#include <algorithm>
#include <utility>

#include "engine/base/Clock.h"

namespace Corvane::Engine {

int Pacer::FramesFor(double elapsed) {
    constexpr double kMaxPending = 4.9;
    constexpr double kHitchRatio = 2.5;  // an image that takes this many times longer than the last one is a hitch
    const double interval = elapsed / Clock::kFrame, lastOne = std::max(std::exchange(last, interval), 1.0);
    owed = std::min(owed + (interval > kHitchRatio * lastOne ? lastOne : interval), kMaxPending);
    const int frames = int(owed);
    owed -= frames;
    // Pulls the remainder towards the middle, so that an image which comes slightly early or late still gets exactly
    // one frame. On a display of about 60 Hz, the game therefore follows the display: a speed difference of 1 % is
    // invisible, but a repeated frame isn't.
    constexpr double kPull = 0.05;
    owed += (0.5 - owed) * kPull;
    return frames;
}

}  // namespace Corvane::Engine
