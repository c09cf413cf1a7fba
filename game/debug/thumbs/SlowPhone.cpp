#include "game/debug/thumbs/SlowPhone.h"

#include "engine/app/App.h"
#include "engine/base/Registration.h"
#include "engine/device/Input.h"
#include "game/debug/Words.h"

namespace Corvane::KeldarFootball {

namespace {

class SlowPhoneAttendant final : public Attendant {
    void Begin(World& world) override {
        world.scenes.sceneNamed.Subscribe(this, [&world](Scene& scene) {
            if (TakeWord(scene.detail, "slow") && !world.hasWindow) world.Use<SlowPhone>().Begin();
        });
    }
};
const Registration<Attendant, SlowPhoneAttendant> kSlowPhoneAttendant;

}  // namespace

void SlowPhone::Begin() {
    if (std::exchange(isSlow, true)) return;
    chance = world.random;
    world.AddCallback(Phase::Draw, [this] { EndFrame(); });
}

void SlowPhone::QueueTouch(const Touch& touch) {
    if (!isSlow) return world.Use<Input>().Feed({.touches = {touch}});
    pendingTouches.push_back({touch});
}

void SlowPhone::EndFrame() {
    world.Use<Input>().realFrameTime = float(heardFrames * Clock::kFrame);
    for (PendingTouch& pending : pendingTouches) ++pending.age;
    if (--left <= 0) BeginDisplayedFrame();
    InputFrame delivered;
    std::erase_if(pendingTouches, [&](PendingTouch& pending) {
        if (!pending.framesLeft || (*pending.framesLeft)-- > 0) return false;
        delivered.touches.push_back(pending.touch);
        return true;
    });
    if (!delivered.touches.empty()) world.Use<Input>().Feed(delivered);
}

/// Distributes the touches over the game frames until the next displayed frame, as the main loop does when there is a
/// window.
void SlowPhone::BeginDisplayedFrame() {
    constexpr int kDisplayDelay = 1;  // in frames; on average, a displayed frame is seen half its duration late
    constexpr float kLongFrameChance = 0.015f;  // about every three seconds
    for (PendingTouch& pending : pendingTouches) {
        if (pending.age > kDisplayDelay)
            pending.framesLeft = pending.framesLeft ? 0 : std::max(length + kDisplayDelay - pending.age, 0);
    }
    heardFrames = FingerFramesPerGameFrame();
    isNextFrameLong = chance.Value() < kLongFrameChance;
    left = length = isNextFrameLong ? kUsual : chance.Range(kUsual - 1, kUsual + 1);
}

}  // namespace Corvane::KeldarFootball
