#pragma once

namespace Corvane::Engine {

/// Decides how many frames to simulate at each display refresh. This keeps the game at 60 fps at any refresh rate, even
/// if the rate changes to save power. If the machine is too slow, the game slows down, so that no backlog builds up.
/// The game doesn't catch up after a single long frame, e.g. when a scene opens, because simulating extra frames would
/// delay the next one.
class FramePacer {
public:
    /// `elapsed` is the time since the last call, in seconds. Returns 0 if the last rendered frame should stay on the
    /// display.
    int CountDueFrames(double elapsed);

private:
    // Both in simulated frames.
    double pendingFrames = 0.5;  // elapsed time that hasn't been simulated yet
    double lastInterval = 1;     // elapsed time of the last call
};

}  // namespace Corvane::Engine
