// Bot that crosses the corner into the box, and shoots as soon as a teammate has the ball.

#include "game/debug/bots/LevelBot.h"
#include "game/debug/bots/TurnArrow.h"

namespace Corvane::KeldarFootball {

namespace {

class CornerPratciseBot final : public LevelBot {
public:
    CornerPratciseBot() { scriptName = "CornerPratcise"; }

    Routine Play(const LevelView& level) override {
        constexpr float kSettling = 0.5f, kPress = 0.6f;
        constexpr Vec2 kGrass{300, 100};
        co_await Seconds(kSettling);
        co_await Cross(level);
        while (true) {
            const BallController& ball = level.Ball();
            if (level.ControlledFootballer().HasBall()) {
                co_await Shoot(level);
            } else if (level.host->setPiece || !(ball.HasOwner() || ball.CanBeFocused())) {
                co_await NextFrame();  // while the ball is in the air, its receiver needs no input
            } else {
                const SimulatedTouches::TouchTarget press =
                    level.UsesSwipes() ? SimulatedTouches::TouchTarget(kGrass) : "Controls/Shoot";
                co_await level.touches.Hold(press, kPress, 1);
            }
        }
    }

private:
    /// The goal in the half where the ball is. The ball never leaves that half during an attempt.
    static Vec3 Goal(const LevelView& level) { return {std::copysign(100.0f, level.Ball().Position().x), 0, 0}; }

    /// Takes the corner. The arrow initially points away from the goal line, so it has to be turned first.
    static Routine Cross(const LevelView& level) {
        constexpr float kHold = 0.28f, kTowardsGoal = 14, kElevation = 25, kFromGoal = 0.88f;
        if (level.UsesSwipes()) co_return co_await level.touches.Tap(Goal(level) * kFromGoal, 1);
        const Vec3 corner = level.Ball().Position();
        co_await TurnArrow(level.touches, {corner.x * corner.z < 0 ? kTowardsGoal : -kTowardsGoal, kElevation});
        co_await level.touches.Hold("Controls/Shoot", kHold, 1);
    }

    /// Shoots once the footballer faces the goal, which has no goalkeeper. With buttons, he also shoots from far away,
    /// because otherwise an opponent would win the ball.
    static Routine Shoot(const LevelView& level) {
        constexpr float kHold = 0.2f, kHoldAUnit = 0.01f, kNear = 28;
        const float farthest = level.UsesSwipes() ? 28 : 50;
        constexpr float kSwipe = 0.25f, kFlight = 0.6f, kBeside = 5;
        constexpr Vec3 kMiddle{0, 2.5f, 0};
        const Vec3 goal = Goal(level);
        float distance = 0;
        while (level.ControlledFootballer().HasBall()) {
            const Vec3 offset = Flat(goal - level.ControlledFootballer().Position()),
                       ahead = level.ControlledFootballer().Forward();
            distance = glm::length(offset);
            const bool isFacing =
                glm::dot(ahead, offset) > 0 && glm::length(offset - ahead * glm::dot(ahead, offset)) < kBeside;
            if (distance < farthest && isFacing) break;
            level.RunTo(goal);
            co_await NextFrame();
        }
        level.touches.ReleaseStick();
        if (level.UsesSwipes()) {
            co_await level.touches.Swipe(level.Ball().Position(), goal + kMiddle, kSwipe, 1);
        } else {
            co_await level.touches.Hold("Controls/Shoot", kHold + kHoldAUnit * std::max(distance - kNear, 0.0f), 1);
        }
        co_await Seconds(kFlight);
    }
};

const Registration<LevelBot, CornerPratciseBot> kCornerPratciseBot;

}  // namespace

}  // namespace Corvane::KeldarFootball
