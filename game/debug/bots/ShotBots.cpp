// Kicks at the goal from where he stands: in play, or a free kick.

#include "game/debug/bots/LevelBot.h"
#include "game/pitch/contracts/AbstractController.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr float kSwipe = 0.25f, kFlight = 1;

class ShootingCareer1Bot final : public LevelBot {
public:
    ShootingCareer1Bot() { script = "ShootingCareer1"; }

    Routine Play(const LevelView& level) override {
        constexpr float kSettling = 0.4f, kHold = 0.35f, kLength = 20;
        while (true) {
            co_await Seconds(kSettling);
            const Vec3 from = level.Man().Position();
            if (level.Swipes()) {
                const Vec3 way = Normalized(Vec3(100, 0, 0) - from) * kLength;
                co_await level.thumbs.Swipe(from, from + way, kSwipe, 1);
            } else {
                co_await level.thumbs.Hold("Controls/Shoot", kHold, 1);
            }
            co_await Seconds(kFlight);
        }
    }
};

class FreeKickPratciseBot final : public LevelBot {
public:
    FreeKickPratciseBot() { script = "FreeKickPratcise"; }

    Routine Play(const LevelView& level) override {
        constexpr float kSettling = 0.6f, kHold = 0.4f;
        while (true) {
            co_await Seconds(kSettling);
            if (level.Swipes()) {
                co_await level.thumbs.Swipe(Vec2(0, -240), Vec2(40, 100), kSwipe, 1);
            } else {
                co_await level.thumbs.Hold("Controls/Shoot", kHold, 1);
            }
            co_await Seconds(kFlight);
        }
    }
};

const Joins<LevelBot, ShootingCareer1Bot> kShot;
const Joins<LevelBot, FreeKickPratciseBot> kFreeKick;

}  // namespace

}  // namespace Corvane::KeldarFootball
