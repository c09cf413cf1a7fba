#pragma once

namespace Corvane::Engine {

/// Decides how many frames the world lives between two pictures, so that it keeps 60 a second on every display, also on
/// one that changes its pace, as phones do to save power. A machine that is too slow for that gets a slower game, not a
/// growing debt. After a single long picture, as when a scene opens, the world goes on where it was: frames that make
/// up for it would only lengthen the next picture.
class Pacer {
public:
    /// For the seconds that passed since the last picture.
    int FramesFor(double seconds);

private:
    // In frames.
    double owed = 0.5;  // time that the world has not lived yet
    double last = 1;    // how long the last picture took
};

}  // namespace Corvane::Engine
