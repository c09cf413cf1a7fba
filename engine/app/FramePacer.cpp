#include "engine/app/FramePacer.h"

#include <algorithm>
#include <utility>

#include "engine/base/Clock.h"

namespace Corvane::Engine {

int FramePacer::CountDueFrames(double elapsed) {
    constexpr double kMaxPending = 4.9;
    constexpr double kHitchRatio = 2.5;  // a frame that takes this many times as long as the last one is a hitch
    const double interval = elapsed / Clock::kFrameTime, lastOne = std::max(std::exchange(lastInterval, interval), 1.0);
    pendingFrames = std::min(pendingFrames + (interval > kHitchRatio * lastOne ? lastOne : interval), kMaxPending);
    const int frames = int(pendingFrames);
    pendingFrames -= frames;
    // Nudge the remaining fraction of a frame towards 0.5, so that jitter in the display's refresh rate doesn't skip or
    // repeat a frame. On a display with about 60 Hz, the game therefore runs at exactly the display's refresh rate. A
    // speed difference of 1 % is invisible, but a repeated frame isn't.
    constexpr double kPull = 0.05;
    pendingFrames += (0.5 - pendingFrames) * kPull;
    return frames;
}

}  // namespace Corvane::Engine
