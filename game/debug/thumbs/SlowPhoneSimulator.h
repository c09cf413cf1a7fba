#pragma once

#include <vector>

#include "engine/base/Random.h"
#include "engine/base/Touch.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Forwards simulated touches to the game. If the scene name of a headless run contains the option "slow", the touches
/// are delayed as on a slow phone: the simulated display runs at 20 to 30 fps, and occasionally a frame takes 0.2 s.
/// Uses its own random number generator, so that the game's random numbers stay the same.
class SlowPhoneSimulator {
public:
    explicit SlowPhoneSimulator(World& world) : world(world) {}

    void Enable();
    /// Queues a touch, and forwards it to the game after the simulated input delay.
    void QueueTouch(const Touch& touch);
    bool HasDeliveredAllTouches() const { return pendingTouches.empty(); }
    /// How many frames the simulated fingers advance during the current game frame (more than 1 during a long frame).
    int TouchStepsPerGameFrame() const {
        return isNextDisplayFrameLong ? kGameFramesPerLongDisplayFrame / kGameFramesPerDisplayFrame : 1;
    }

private:
    // The duration of a displayed frame, in game frames.
    static constexpr int kGameFramesPerDisplayFrame = 3, kGameFramesPerLongDisplayFrame = 12;
    void EndGameFrame();
    void BeginDisplayFrame();

    World& world;
    bool isEnabled = false;
    Random random;
    int gameFramesInCurrentDisplayFrame = 0, remainingGameFrames = 0;
    bool isNextDisplayFrameLong = false;
    int currentTouchStepsPerGameFrame = 1;  // TouchStepsPerGameFrame for the touches that the game receives now
    struct PendingTouch {
        Touch touch;
        int ageInFrames = 0;
        std::optional<int> framesUntilDelivery = {};  // empty until the next displayed frame
    };
    std::vector<PendingTouch> pendingTouches;
};

}  // namespace Corvane::KeldarFootball
