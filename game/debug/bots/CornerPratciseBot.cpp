// A bot for the level CornerPratcise. It crosses the corner into the box, and shoots as soon as a teammate has the
// ball.

#include "game/debug/bots/LevelBot.h"
#include "game/debug/bots/TurnArrow.h"

namespace Corvane::KeldarFootball {

namespace {

class CornerPratciseBot final : public LevelBot {
public:
    CornerPratciseBot() { scriptName = "CornerPratcise"; }

    Routine Play(const LevelContext& level) override {
        constexpr float kSettlingTime = 0.5f, kPressTime = 0.6f;
        constexpr Vec2 kEmptyPoint{300, 100};
        co_await Seconds(kSettlingTime);
        co_await Cross(level);
        while (true) {
            const BallController& ball = level.Ball();
            if (level.ControlledFootballer().HasBall()) {
                co_await Shoot(level);
            } else if (level.pratciseGame->setPiece || !(ball.HasOwner() || ball.CanBeFocused())) {
                co_await NextFrame();  // while the ball is in the air, its receiver needs no input
            } else {
                const SimulatedTouches::TouchTarget press =
                    level.UsesSwipes() ? SimulatedTouches::TouchTarget(kEmptyPoint) : "Controls/Shoot";
                co_await level.touches.Hold(press, kPressTime, 1);
            }
        }
    }

private:
    /// The centre of the goal that the bot attacks. It is always in the same half of the pitch as the ball.
    static Vec3 Goal(const LevelContext& level) { return {std::copysign(100.0f, level.Ball().Position().x), 0, 0}; }

    /// Takes the corner kick. With buttons, the bot first turns the aiming arrow towards the goal.
    static Routine Cross(const LevelContext& level) {
        constexpr float kHoldTime = 0.28f, kArrowYaw = 14, kElevation = 25, kFromGoal = 0.88f;
        if (level.UsesSwipes()) co_return co_await level.touches.Tap(Goal(level) * kFromGoal, 1);
        const Vec3 corner = level.Ball().Position();
        co_await TurnArrow(level.touches, {corner.x * corner.z < 0 ? kArrowYaw : -kArrowYaw, kElevation});
        co_await level.touches.Hold("Controls/Shoot", kHoldTime, 1);
    }

    /// Runs towards the goal and shoots once the footballer faces it. With buttons, the bot shoots from further away,
    /// because otherwise an opponent would win the ball.
    static Routine Shoot(const LevelContext& level) {
        constexpr float kHoldTime = 0.2f, kHoldTimePerUnit = 0.01f, kNearDistance = 28;
        const float maxDistance = level.UsesSwipes() ? 28 : 50;
        constexpr float kSwipeTime = 0.25f, kFlightTime = 0.6f, kMaxOffset = 5;
        constexpr Vec3 kGoalCenter{0, 2.5f, 0};
        const Vec3 goal = Goal(level);
        float distance = 0;
        while (level.ControlledFootballer().HasBall()) {
            const Vec3 offset = Flat(goal - level.ControlledFootballer().Position()),
                       ahead = level.ControlledFootballer().Forward();
            distance = glm::length(offset);
            const bool isFacing =
                glm::dot(ahead, offset) > 0 && glm::length(offset - ahead * glm::dot(ahead, offset)) < kMaxOffset;
            if (distance < maxDistance && isFacing) break;
            level.RunTo(goal);
            co_await NextFrame();
        }
        level.touches.ReleaseStick();
        if (level.UsesSwipes()) {
            co_await level.touches.Swipe(level.Ball().Position(), goal + kGoalCenter, kSwipeTime, 1);
        } else {
            co_await level.touches.Hold("Controls/Shoot",
                                        kHoldTime + kHoldTimePerUnit * std::max(distance - kNearDistance, 0.0f), 1);
        }
        co_await Seconds(kFlightTime);
    }
};

const Registration<LevelBot, CornerPratciseBot> kCornerPratciseBot;

}  // namespace

}  // namespace Corvane::KeldarFootball
