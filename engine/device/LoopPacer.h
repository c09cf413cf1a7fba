#pragma once

namespace Corvane::Engine {

/// Paces a loop that doesn't always wait for the display. Sleeps take slightly too long, so each deadline is based on
/// the previous one, not on the current time, and delays don't add up.
class LoopPacer {
public:
    /// All times are in seconds.
    LoopPacer(double period, double now) : period(period), due(now + period) {}

    /// Call this after each iteration. Returns when the next one should start: now if this one has waited for the
    /// display.
    double NextIterationTime(double now) {
        const double next = due - now > period / 2 ? due : now;
        due = next + period;
        return next;
    }

private:
    const double period;
    double due;
};

}  // namespace Corvane::Engine
