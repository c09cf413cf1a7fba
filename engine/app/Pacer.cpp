#include "engine/app/Pacer.h"

#include <algorithm>
#include <utility>

#include "engine/base/Clock.h"

namespace Corvane::Engine {

int Pacer::FramesFor(double seconds) {
    constexpr double kMostOwed = 4.9;
    constexpr double kStumble = 2.5;  // times as long as the picture before it
    const double passed = seconds / Clock::kFrame, usual = std::max(std::exchange(last, passed), 1.0);
    owed = std::min(owed + (passed > kStumble * usual ? usual : passed), kMostOwed);
    const int frames = int(owed);
    owed -= frames;
    // What is left over keeps away from both ends, or pictures that come a little early or late would get none and two.
    // A display of about 60 a second so sets the pace: nobody sees a hundredth, everybody sees a frame shown twice.
    constexpr double kCalm = 0.05;
    owed += (0.5 - owed) * kCalm;
    return frames;
}

}  // namespace Corvane::Engine
