#pragma once

namespace Corvane::Engine {

/// Decides how many frames the world lives between two pictures, so that it keeps 60 a second on every display. A
/// machine that is too slow for that gets a slower game, not a growing debt. After a single long picture, as when a
/// scene opens, the world goes on where it was: frames that make up for it would only lengthen the next picture.
class Pacer {
public:
    explicit Pacer(double refreshPeriod);

    /// For the seconds that passed since the last picture.
    int FramesFor(double seconds);

private:
    double period;
    double owed = 0;  // seconds that the world has not lived yet
    bool wasLong = false;
};

}  // namespace Corvane::Engine
