#include "engine/app/Pacer.h"

#include <algorithm>
#include <utility>

#include "engine/base/Clock.h"

namespace Corvane::Engine {

int Pacer::FramesFor(double seconds) {
    constexpr double kMostOwed = 4.9;
    constexpr double kStumble = 2.5;  // an image this many times longer than the last one is a hitch
    const double passed = seconds / Clock::kFrame, usual = std::max(std::exchange(last, passed), 1.0);
    owed = std::min(owed + (passed > kStumble * usual ? usual : passed), kMostOwed);
    const int frames = int(owed);
    owed -= frames;
    // Pulls the remainder towards the middle, so that images which come slightly early or late don't get zero or two
    // frames. So on a display of about 60 Hz, the game follows the display: 1 % more or less speed is invisible, but a
    // repeated frame isn't.
    constexpr double kCalm = 0.05;
    owed += (0.5 - owed) * kCalm;
    return frames;
}

}  // namespace Corvane::Engine
