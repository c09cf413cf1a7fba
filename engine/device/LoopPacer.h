#pragma once

namespace Corvane::Engine {

/// Limits the frame rate of a loop, with or without vsync. Each deadline is based on the previous one, so that small
/// delays don't accumulate.
class LoopPacer {
public:
    /// All times are in seconds.
    LoopPacer(double period, double now) : period(period), nextDeadline(now + period) {}

    /// The time at which the next iteration should start. This is `now` if vsync has already delayed the loop long
    /// enough. Call after each iteration.
    double NextIterationTime(double now) {
        const double next = nextDeadline - now > period / 2 ? nextDeadline : now;
        nextDeadline = next + period;
        return next;
    }

private:
    const double period;
    double nextDeadline;
};

}  // namespace Corvane::Engine
