#pragma once

namespace Corvane::Engine {

/// Paces a loop whose iterations don't always wait for the display. Each deadline is based on the previous one, so that
/// oversleeping slightly doesn't accumulate.
class LoopPacer {
public:
    /// All times are in seconds.
    LoopPacer(double period, double now) : period(period), nextDeadline(now + period) {}

    /// Returns the time at which the next iteration should start. This is `now` if the iteration that has just ended
    /// already waited for the display. Call this after each iteration.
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
