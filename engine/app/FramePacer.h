#pragma once

namespace Corvane::Engine {

/// Decides how many frames to simulate between two images on the display. This keeps the game at 60 fps at any refresh
/// rate, even one that changes to save power. If the machine is too slow, the game slows down, so that no backlog
/// builds up. A single long image, e.g. when a scene opens, isn't made up for, because the extra frames would delay the
/// next image.
class FramePacer {
public:
    /// `elapsed` is the time since the last image, in seconds.
    int CountDueFrames(double elapsed);

private:
    // In frames.
    double pendingFrames = 0.5;  // time that the world hasn't simulated yet
    double lastInterval = 1;     // duration of the last image
};

}  // namespace Corvane::Engine
