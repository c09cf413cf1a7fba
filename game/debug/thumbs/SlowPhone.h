#pragma once

#include <vector>

#include "engine/base/Random.h"
#include "engine/base/Touch.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Passes simulated touches on to the game. In a headless run whose scene name has the option "slow", it simulates a
/// cheap phone that runs at 20 to 30 fps: touches reach the game only with the next displayed frame, and bots see the
/// result later. Occasionally, a frame takes 0.2 s, during which the game is paused but the fingers keep moving. Uses
/// its own random number generator, so that the game's random numbers don't change.
class SlowPhone {
public:
    explicit SlowPhone(World& world) : world(world) {}

    void Enable();
    /// Queues the touch of this frame, and passes it on to the game after the simulated delay.
    void QueueTouch(const Touch& touch);
    bool HasForwardedAllTouches() const { return pendingTouches.empty(); }
    /// The number of frames by which the fingers advance during this game frame. Greater than 1 during a long frame.
    int FingerFramesPerGameFrame() const { return isNextFrameLong ? kLongFrameLength / kFrameLength : 1; }

private:
    static constexpr int kFrameLength = 3, kLongFrameLength = 12;  // duration of a displayed frame, in game frames
    void EndFrame();
    void BeginDisplayedFrame();

    World& world;
    bool isSlow = false;
    Random random;
    int frameLength = 0, remainingFrameLength = 0;  // duration of the displayed frame, and what remains of it
    bool isNextFrameLong = false;
    int deliveredFingerFrames = 1;  // FingerFramesPerGameFrame for the touches that the game receives now
    struct PendingTouch {
        Touch touch;
        int age = 0;                            // in frames
        std::optional<int> deliveryDelay = {};  // in frames; empty until the next displayed frame
    };
    std::vector<PendingTouch> pendingTouches;
};

}  // namespace Corvane::KeldarFootball
