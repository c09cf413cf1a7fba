#pragma once

namespace Corvane::Engine {

/// Paces a loop whose turns may not wait for the display. A sleep always lasts a little too long, so the next one ends
/// when it would have ended without that: over time no moment is lost.
class Beat {
public:
    /// Of seconds, as all below.
    Beat(double period, double now) : period(period), due(now + period) {}

    /// After a turn: when the next one begins. That is now if this one has waited for the display.
    double NextTurn(double now) {
        const double next = due - now > period / 2 ? due : now;
        due = next + period;
        return next;
    }

private:
    const double period;
    double due;
};

}  // namespace Corvane::Engine
