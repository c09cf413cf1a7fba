// Bots for levels about the special button. A tap on it does a trick, and holding it makes the footballer sprint.

#include "game/debug/bots/LevelBot.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr float kTapTime = 0.1f, kSprintTime = 0.75f;  // in seconds
constexpr Vec3 kGoal{100, 0, 0};

const char* SpecialButton(const LevelContext& level) {
    return level.UsesSwipes() ? "Controls/SwipeSpecial" : "Controls/Special";
}
bool IsTimeStopped(const LevelContext& level) { return level.pratciseGame->GetWorld().clock.IsPaused(); }

/// A bot that runs to the first zone, presses the special button there, runs on, and shoots if the level requires it.
/// If a step fails, the bot repeats it.
class TrickBot : public LevelBot {
public:
    Routine Play(const LevelContext& level) override {
        while (true) {
            const bool hasBall = level.ControlledFootballer().HasBall();
            const PratciseCheckpoint* zone = OpenZone(level);
            const bool isAhead = zone && zone->GetObject().Position().x > level.ControlledFootballer().Position().x;
            level.RunTo(!hasBall ? level.Ball().Position() : isAhead ? zone->GetObject().Position() : kGoal);
            co_await NextFrame();
            if (IsTimeStopped(level)) co_await RealSeconds(kReadTime);
            if (OpenZone(level)) {
                if (IsTimeStopped(level) || ShouldAct(level))
                    co_await level.touches.Hold(SpecialButton(level), holdTime, 1);
            } else if (shotX > 0 && (IsTimeStopped(level) || CanShootNow(level))) {
                co_await Shoot(level);
            }
        }
    }

protected:
    /// True when it is time to press the special button.
    virtual bool ShouldAct(const LevelContext& level) const {
        return level.ControlledFootballer().Position().x > actionX;
    }

    float actionX = 0, holdTime = kTapTime;
    float shotX = 0, shotHoldTime = 0;  ///< where to shoot, and how long to hold the button; 0 if the bot doesn't shoot

private:
    static constexpr float kReadTime = 1;

    /// The first zone, or nullptr if it has been completed.
    static const PratciseCheckpoint* OpenZone(const LevelContext& level) {
        const PratciseCheckpoint* open = nullptr;
        level.LevelData().GetObject().ForEach<PratciseCheckpoint>([&](const PratciseCheckpoint& zone) {
            if (zone.intData == 1 && zone.CanBeEntered()) open = &zone;
        });
        return open;
    }
    bool CanShootNow(const LevelContext& level) const {
        const AbstractController& controller = *level.ControlledFootballer().Controller();
        const bool isReady =
            level.ControlledFootballer().HasBall() && controller.CanShoot() && !controller.IsSpecialMove();
        return isReady && level.ControlledFootballer().Position().x > shotX;
    }
    Routine Shoot(const LevelContext& level) const {
        constexpr float kSwipeTime = 0.25f, kSwipeLength = 30, kKickDelay = 0.5f;
        const Vec3 from = level.ControlledFootballer().Position();
        if (level.UsesSwipes()) {
            co_await level.touches.Swipe(from, from + Normalized(kGoal - from) * kSwipeLength, kSwipeTime, 1);
        } else {
            co_await level.touches.Hold("Controls/Shoot", shotHoldTime, 1);
        }
        co_await RealSeconds(kKickDelay);  // in a lesson, the clock is stopped until the ball is kicked
    }
};

struct TrickCareer1Bot final : TrickBot {
    TrickCareer1Bot() { scriptName = "TrickCareer1", actionX = -7; }
};
struct TrickCareer2Bot final : TrickBot {
    TrickCareer2Bot() { scriptName = "TrickCareer2", actionX = -15, holdTime = kSprintTime; }
};
struct TrickCareer3Bot final : TrickBot {
    TrickCareer3Bot() {
        scriptName = "TrickCareer3", actionX = 22, holdTime = kSprintTime, shotX = 58, shotHoldTime = 0.3f;
    }
};
struct TrickCareer4Bot final : TrickBot {
    TrickCareer4Bot() { scriptName = "TrickCareer4", shotX = 70, shotHoldTime = kTapTime; }
    bool ShouldAct(const LevelContext& level) const override {
        constexpr float kClose = 5, kSpeed = 15;
        const SoccerPlayer& keeper = *level.LevelData().teamB->Brankar();
        const float distance = glm::distance(keeper.Position(), level.ControlledFootballer().Position());
        return level.CanSee(keeper.Position()) && distance < kClose + (level.TouchReactionDelay() + kTapTime) * kSpeed;
    }
};

struct SprintCareerBot final : LevelBot {
    SprintCareerBot() { scriptName = "SprintCareer"; }
    Routine Play(const LevelContext& level) override {
        constexpr float kSprintDuration = 10;
        while (true) co_await level.touches.Hold(SpecialButton(level), kSprintDuration);
    }
};

struct DribblingPratciseBot final : LevelBot {
    DribblingPratciseBot() { scriptName = "DribblingPratcise"; }
    Routine Play(const LevelContext& level) override {
        struct Press {
            float from, holdTime;
        };
        static constexpr Press kPresses[] = {{-50, kTapTime}, {-20, kSprintTime}, {20, kTapTime}};
        level.touches.PushStick({1, 0});
        for (const Press& press : kPresses) {
            while (level.ControlledFootballer().Position().x < press.from) co_await NextFrame();
            co_await level.touches.Hold(SpecialButton(level), press.holdTime);
        }
    }
};

const Registration<LevelBot, TrickCareer1Bot> kTrickCareer1Bot;
const Registration<LevelBot, TrickCareer2Bot> kTrickCareer2Bot;
const Registration<LevelBot, TrickCareer3Bot> kTrickCareer3Bot;
const Registration<LevelBot, TrickCareer4Bot> kTrickCareer4Bot;
const Registration<LevelBot, SprintCareerBot> kSprintCareerBot;
const Registration<LevelBot, DribblingPratciseBot> kDribblingPratciseBot;

}  // namespace

}  // namespace Corvane::KeldarFootball
