#pragma once

namespace Corvane::Engine {

/// Decides how many frames to simulate at each display refresh, so that the game runs at 60 fps at any refresh rate. If
/// the machine is too slow, the game slows down. After a single long frame, e.g. when a scene opens, the game doesn't
/// catch up, because simulating extra frames would delay the next one.
class FramePacer {
public:
    /// The number of frames to simulate now. If it is 0, the last rendered frame should stay on the display. `elapsed`
    /// is the time since the last call, in seconds.
    int CountDueFrames(double elapsed);

private:
    // Both values are in simulated frames.
    double pendingFrames = 0.5;  // elapsed time that hasn't been simulated yet
    double lastInterval = 1;     // elapsed time of the last call
};

}  // namespace Corvane::Engine
