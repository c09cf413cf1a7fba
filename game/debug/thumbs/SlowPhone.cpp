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
    for (PendingTouch& each : pendingTouches) ++each.age;
    if (--left <= 0) BeginDisplayedFrame();
    InputFrame heard;
    std::erase_if(pendingTouches, [&](PendingTouch& each) {
        if (!each.framesLeft || (*each.framesLeft)-- > 0) return false;
        heard.touches.push_back(each.touch);
        return true;
    });
    if (!heard.touches.empty()) world.Use<Input>().Feed(heard);
}

/// Distributes the touches over the game frames until the next displayed frame, as the main loop does when there is a
/// window.
void SlowPhone::BeginDisplayedFrame() {
    constexpr int kSeenLate = 1;          // in frames; on average, a displayed frame is seen half its duration late
    constexpr float kHangsOnce = 0.015f;  // about every three seconds
    for (PendingTouch& each : pendingTouches) {
        if (each.age > kSeenLate) each.framesLeft = each.framesLeft ? 0 : std::max(length + kSeenLate - each.age, 0);
    }
    heardFrames = FingerFramesPerGameFrame();
    isNextFrameLong = chance.Value() < kHangsOnce;
    left = length = isNextFrameLong ? kUsual : chance.Range(kUsual - 1, kUsual + 1);
}

}  // namespace Corvane::KeldarFootball
