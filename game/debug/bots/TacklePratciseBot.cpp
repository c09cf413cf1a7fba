// Bot that chases the opponent who has the ball.

#include "game/debug/bots/LevelBot.h"

namespace Corvane::KeldarFootball {

namespace {

class TacklePratciseBot final : public LevelBot {
public:
    TacklePratciseBot() { scriptName = "TacklePratcise"; }

    Routine Play(const LevelView& level) override {
        constexpr float kRest = 1.2f, kNear = 22;
        constexpr Vec2 kGrass{300, 100};
        while (true) {
            const Vec3 ball = level.Ball().Position();
            if (!level.Ball().HasOwner() || glm::distance(ball, level.ControlledFootballer().Position()) > kNear) {
                // Run to where he can intercept the dribbler.
                level.RunTo(level.Ball().HasOwner() ? ball + Vec3(-12, 0, 0) : ball);
                co_await NextFrame();
                continue;
            }
            level.touches.ReleaseStick();
            if (level.UsesSwipes()) {
                co_await level.touches.Hold(kGrass, kRest, 1);  // any point without controls
            } else {
                co_await level.touches.Hold("Controls/Shoot", kRest, 1);
            }
        }
    }
};

const Registration<LevelBot, TacklePratciseBot> kTacklePratciseBot;

}  // namespace

}  // namespace Corvane::KeldarFootball
