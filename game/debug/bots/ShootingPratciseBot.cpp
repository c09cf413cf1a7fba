// Fetches the ball, takes it into the zone, and shoots there at the half of the goal that shines.

#include "game/debug/bots/LevelBot.h"

namespace Corvane::KeldarFootball {

namespace {

class ShootingPratciseBot final : public LevelBot {
public:
    ShootingPratciseBot() { script = "ShootingPratcise"; }

    Routine Play(const LevelView& level) override {
        constexpr float kPress = 0.5f, kFlight = 1, kNear = 4;
        constexpr Vec2 kGrass{300, 100};
        while (true) {
            const Vec3 zone = level.NextZone()->GetObject().Position();
            if (!level.Man().HasBall()) {
                level.thumbs.LetGo();
                co_await (level.Swipes() ? level.thumbs.Hold(kGrass, kPress, 1)
                                         : level.thumbs.Hold("Controls/Shoot", kPress, 1));
            } else if (glm::distance(Flat(level.Man().Position()), zone) > kNear) {
                level.RunTo(zone);
                co_await NextFrame();
            } else {
                co_await Shoot(level);
                co_await Seconds(kFlight);
            }
        }
    }

private:
    static Routine Shoot(const LevelView& level) {
        constexpr float kTurn = 0.4f, kHold = 0.3f, kSwipe = 0.25f, kLength = 20;
        const Vec3 from = level.Ball().Position(), mark = LitHalf(level);
        if (level.Swipes()) {
            co_return co_await level.thumbs.Swipe(from, from + Normalized(mark - from) * kLength, kSwipe, 1);
        }
        level.RunTo(mark);
        co_await Seconds(kTurn);
        co_await level.thumbs.Hold("Controls/Shoot", kHold, 1);
    }
    static Vec3 LitHalf(const LevelView& level) {
        const PratciseCheckpoint* lit = nullptr;
        level.Script().GetObject().ForEach<PratciseCheckpoint>([&](const PratciseCheckpoint& zone) {
            if (zone.IsOpen() && (!lit || zone.intData > lit->intData)) lit = &zone;
        });
        return lit->GetObject().Position();
    }
};

const Joins<LevelBot, ShootingPratciseBot> kBot;

}  // namespace

}  // namespace Corvane::KeldarFootball
