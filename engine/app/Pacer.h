#pragma once

namespace Corvane::Engine {

/// Decides how many frames the world runs between two images on the display. This keeps it at 60 fps, even if the
/// refresh rate changes, as on phones that save power. On a machine that is too slow, the game slows down instead of
/// building up a backlog. After a single long image, e.g. when a scene opens, it doesn't catch up, because extra frames
/// would only delay the next image.
class Pacer {
public:
    /// `seconds` is the time since the last image.
    int FramesFor(double seconds);

private:
    // In frames.
    double owed = 0.5;  // time that the world hasn't simulated yet
    double last = 1;    // duration of the last image
};

}  // namespace Corvane::Engine
