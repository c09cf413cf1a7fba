// A bot for the level TacklePratcise, which chases the opponent who has the ball.

#include "game/debug/bots/LevelBot.h"

namespace Corvane::KeldarFootball {

namespace {

class TacklePratciseBot final : public LevelBot {
public:
    TacklePratciseBot() { scriptName = "TacklePratcise"; }

    Routine Play(const LevelContext& level) override {
        constexpr float kPressTime = 1.2f, kPressDistance = 22;
        constexpr Vec2 kEmptyPoint{300, 100};
        while (true) {
            const Vec3 ball = level.Ball().Position();
            if (!level.Ball().HasOwner() ||
                glm::distance(ball, level.ControlledFootballer().Position()) > kPressDistance) {
                // Run to a point ahead of the dribbler, to intercept him.
                level.RunTo(level.Ball().HasOwner() ? ball + Vec3(-12, 0, 0) : ball);
                co_await NextFrame();
                continue;
            }
            level.touches.ReleaseStick();
            if (level.UsesSwipes()) {
                co_await level.touches.Hold(kEmptyPoint, kPressTime, 1);  // any point without controls
            } else {
                co_await level.touches.Hold("Controls/Shoot", kPressTime, 1);
            }
        }
    }
};

const Registration<LevelBot, TacklePratciseBot> kTacklePratciseBot;

}  // namespace

}  // namespace Corvane::KeldarFootball
