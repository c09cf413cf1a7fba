// A trick where one is asked for, and on through the last zone.

#include "game/debug/bots/LevelBot.h"
#include "game/pitch/contracts/AbstractController.h"

namespace Corvane::KeldarFootball {

namespace {

class TrickCareer1Bot final : public LevelBot {
public:
    TrickCareer1Bot() { script = "TrickCareer1"; }

    Routine Play(const LevelView& level) override {
        constexpr Vec3 kTrickHere{0, 0, 0}, kFinish{40, 0, 0};
        constexpr float kInside = 7, kReads = 1;
        const char* button = level.Swipes() ? "Controls/SwipeSpecial" : "Controls/Special";
        bool hasDone = false;
        while (true) {
            const bool isStill = level.host->GetWorld().clock.scale == 0;
            if (isStill) co_await RealSeconds(kReads);
            const float x = level.Man().Position().x;
            if (isStill || (!hasDone && std::abs(x) < kInside && level.thumbs.CanTouch(button))) {
                co_await level.thumbs.Tap(button, 1);
                hasDone = true;
            }
            level.RunTo(hasDone ? kFinish : kTrickHere);
            co_await NextFrame();
        }
    }
};

const Joins<LevelBot, TrickCareer1Bot> kBot;

}  // namespace

}  // namespace Corvane::KeldarFootball
