#include "game/debug/thumbs/SlowPhoneSimulator.h"

#include "engine/app/App.h"
#include "engine/base/Registration.h"
#include "engine/device/Input.h"
#include "game/debug/ReportText.h"

namespace Corvane::KeldarFootball {

namespace {

class SlowPhoneExtension final : public AppExtension {
    void OnRunStart(World& world) override {
        world.scenes.sceneLoading.Subscribe(this, [&world](Scene& scene) {
            if (RemoveOption(scene.options, "slow") && !world.hasWindow)
                world.GetService<SlowPhoneSimulator>().Enable();
        });
    }
};
const Registration<AppExtension, SlowPhoneExtension> kSlowPhoneExtension;

}  // namespace

void SlowPhoneSimulator::Enable() {
    if (std::exchange(isEnabled, true)) return;
    random = world.random;
    world.AddCallback(Phase::Draw, [this] { EndGameFrame(); });
}

void SlowPhoneSimulator::QueueTouch(const Touch& touch) {
    if (!isEnabled) return world.GetService<Input>().QueueEvents({.touches = {touch}});
    pendingTouches.push_back({touch});
}

void SlowPhoneSimulator::EndGameFrame() {
    world.GetService<Input>().measuredFrameTime = float(currentTouchStepsPerGameFrame * Clock::kFrameTime);
    for (PendingTouch& pending : pendingTouches) ++pending.ageInFrames;
    if (--remainingGameFrames <= 0) BeginDisplayFrame();
    InputEvents delivered;
    std::erase_if(pendingTouches, [&](PendingTouch& pending) {
        if (!pending.framesUntilDelivery || (*pending.framesUntilDelivery)-- > 0) return false;
        delivered.touches.push_back(pending.touch);
        return true;
    });
    if (!delivered.touches.empty()) world.GetService<Input>().QueueEvents(delivered);
}

/// Starts the next frame of the simulated phone's display. Touches received during the previous frame are delivered
/// over the course of the new one, as in the main loop.
void SlowPhoneSimulator::BeginDisplayFrame() {
    constexpr int kDisplayDelay = 1;  // in frames; on average, a displayed frame is seen half its duration late
    constexpr float kLongFrameChance = 0.015f;  // about one every three seconds
    for (PendingTouch& pending : pendingTouches) {
        if (pending.ageInFrames > kDisplayDelay)
            pending.framesUntilDelivery =
                pending.framesUntilDelivery
                    ? 0
                    : std::max(gameFramesInCurrentDisplayFrame + kDisplayDelay - pending.ageInFrames, 0);
    }
    currentTouchStepsPerGameFrame = TouchStepsPerGameFrame();
    isNextDisplayFrameLong = random.NextFloat() < kLongFrameChance;
    remainingGameFrames = gameFramesInCurrentDisplayFrame =
        isNextDisplayFrameLong ? kGameFramesPerDisplayFrame
                               : random.Range(kGameFramesPerDisplayFrame - 1, kGameFramesPerDisplayFrame + 1);
}

}  // namespace Corvane::KeldarFootball
