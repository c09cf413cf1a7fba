// Bots for defending levels, which win the ball from an opponent by pressing or sliding.

#include "game/debug/bots/LevelBot.h"
#include "game/pitch/contracts/AbstractController.h"

namespace Corvane::KeldarFootball {

namespace {

/// The footballer who has the ball, or nullptr if nobody has it or the bot can't see him.
const SoccerPlayer* Dribbler(const LevelContext& level) {
    const auto* owner = dynamic_cast<const SoccerPlayer*>(level.Ball().Owner());
    return owner && level.CanSee(owner->Position()) ? owner : nullptr;
}

Vec3 Velocity(const SoccerPlayer& footballer) { return footballer.Forward() * footballer.Controller()->RealAvgSpeed(); }

/// A bot that constantly chases the ball, controlling whichever footballer the game selects.
class PressBot : public LevelBot {
public:
    Routine Play(const LevelContext& level) override {
        constexpr float kPressTime = 0.8f;
        while (true) co_await level.ChaseBall(kPressTime);
    }
};

struct DefenceCareer1Bot final : PressBot {
    DefenceCareer1Bot() { scriptName = "DefenceCareer1"; }
};
struct DefenceCareer2Bot final : PressBot {
    DefenceCareer2Bot() { scriptName = "DefenceCareer2"; }
};
struct DefenceCareer5Bot final : PressBot {
    DefenceCareer5Bot() { scriptName = "DefenceCareer5"; }
};
struct DefendingPratciseBot final : PressBot {
    DefendingPratciseBot() { scriptName = "DefendingPratcise"; }
};

/// A bot that runs at the opponent with the ball and times its slide tackle to reach the ball.
class SlideBot : public LevelBot {
public:
    Routine Play(const LevelContext& level) override {
        constexpr float kReadTime = 1, kRestTime = 0.5f;
        while (true) {
            const bool isTimeStopped = level.pratciseGame->GetWorld().clock.IsPaused();
            if (isTimeStopped) co_await RealSeconds(kReadTime);
            const SoccerPlayer* dribbler = Dribbler(level);
            if (dribbler && (isTimeStopped || CanReachBySlide(level, *dribbler))) {
                co_await level.SlideTowards(dribbler->Position());
                co_await RealSeconds(kRestTime);
            } else if (dribbler) {
                level.RunTo(dribbler->Position() + Velocity(*dribbler) * level.ControlledFootballer().SlideAnimTime());
            }
            co_await NextFrame();
        }
    }

private:
    /// True if a slide tackle that starts now is certain to reach the dribbler.
    static bool CanReachBySlide(const LevelContext& level, const SoccerPlayer& dribbler) {
        constexpr float kReachDistance = Core::SlideDist - 1, kTouchTime = 0.07f;
        const SoccerPlayer& footballer = level.ControlledFootballer();
        const float lead = level.TouchReactionDelay() + kTouchTime;
        const Vec3 dribblerPosition =
            dribbler.Position() + dribbler.FocusOffsetByTime(lead + footballer.SlideAnimTime());
        const Vec3 ownPosition = footballer.Position() + Velocity(footballer) * lead +
                                 footballer.FocusOffsetByDistance(footballer.SlideAnimDistance());
        return glm::distance(dribblerPosition, ownPosition) < kReachDistance;
    }
};

struct DefenceCareer3Bot final : SlideBot {
    DefenceCareer3Bot() { scriptName = "DefenceCareer3"; }
};
struct DefenceCareer4Bot final : SlideBot {
    DefenceCareer4Bot() { scriptName = "DefenceCareer4"; }
};

const Registration<LevelBot, DefenceCareer1Bot> kDefenceCareer1Bot;
const Registration<LevelBot, DefenceCareer2Bot> kDefenceCareer2Bot;
const Registration<LevelBot, DefenceCareer5Bot> kDefenceCareer5Bot;
const Registration<LevelBot, DefendingPratciseBot> kDefendingPratciseBot;
const Registration<LevelBot, DefenceCareer3Bot> kDefenceCareer3Bot;
const Registration<LevelBot, DefenceCareer4Bot> kDefenceCareer4Bot;

}  // namespace

}  // namespace Corvane::KeldarFootball
