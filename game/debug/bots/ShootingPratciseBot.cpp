// A bot for the level ShootingPratcise. It wins the ball, takes it into the target zone, and shoots at the highlighted
// half of the goal.

#include "game/debug/bots/LevelBot.h"

namespace Corvane::KeldarFootball {

namespace {

class ShootingPratciseBot final : public LevelBot {
public:
    ShootingPratciseBot() { scriptName = "ShootingPratcise"; }

    Routine Play(const LevelContext& level) override {
        constexpr float kPressTime = 0.9f, kFlightTime = 2;
        constexpr Vec2 kEmptyPoint{300, 100};
        const PratciseCheckpoint& zone = *level.NextCheckpoint();
        const Vec3 middle = zone.GetObject().Position();
        while (true) {
            while (!level.ControlledFootballer().HasBall()) {
                const SimulatedTouches::TouchTarget press =
                    level.UsesSwipes() ? SimulatedTouches::TouchTarget(kEmptyPoint) : "Controls/Shoot";
                co_await level.touches.Hold(press, kPressTime, 1);
            }
            while (level.ControlledFootballer().Position().x < middle.x - zone.Size().x / 2) {
                level.RunTo(middle);
                co_await NextFrame();
            }
            co_await Shoot(level);
            level.touches.ReleaseStick();
            co_await Seconds(kFlightTime);
        }
    }

private:
    static Routine Shoot(const LevelContext& level) {
        constexpr float kHoldTime = 0.35f, kSwipeTime = 0.25f, kSwipeLength = 20;
        const Vec3 from = level.Ball().Position(), mark = LitHalf(level);
        if (level.UsesSwipes()) {
            co_return co_await level.touches.Swipe(from, from + Normalized(mark - from) * kSwipeLength, kSwipeTime, 1);
        }
        level.RunTo(mark);
        co_await level.touches.Hold("Controls/Shoot", kHoldTime, 1);
    }
    static Vec3 LitHalf(const LevelContext& level) {
        const PratciseCheckpoint* lit = nullptr;
        level.LevelData().GetObject().ForEach<PratciseCheckpoint>([&](const PratciseCheckpoint& zone) {
            if (zone.CanBeEntered() && (!lit || zone.intData > lit->intData)) lit = &zone;
        });
        return lit->GetObject().Position();
    }
};

const Registration<LevelBot, ShootingPratciseBot> kShootingPratciseBot;

}  // namespace

}  // namespace Corvane::KeldarFootball
