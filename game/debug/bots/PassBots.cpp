// Bots for passing levels, which pass to a teammate or into free space.

#include "game/debug/bots/DummyTracker.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr float kSettlingTime = 0.4f, kHoldTime = 0.3f, kFlight = 2;
constexpr float kKickDelay = 0.22f;  // time from the input to the kick, in seconds

const SoccerPlayer& TeammateOf(const SoccerPlayer& footballer) {
    const auto players = footballer.ParentTeam()->Players();
    return *(players[0] == &footballer ? players[1] : players[0]);
}

Routine PassToTeammate(const LevelContext& level) {
    if (level.UsesSwipes()) {
        co_await level.touches.Tap(TeammateOf(level.ControlledFootballer()).Position(), 1);
    } else {
        co_await level.touches.Hold("Controls/Pass", kHoldTime, 1);
    }
}

/// A bot that passes to its teammate as soon as the ball is likely to get past all dummies.
class PassBot : public LevelBot {
public:
    Routine Play(const LevelContext& level) override {
        co_await Seconds(kSettlingTime);
        dummyTracker = {};
        ObserveDummies(level);
        while (true) {
            co_await NextFrame();
            ObserveDummies(level);
            // The pass starts when the finger is lifted, so the duration of the touch adds to the delay.
            const float kickDelay = level.TouchReactionDelay() + kKickDelay + (level.UsesSwipes() ? 0.1f : kHoldTime);
            if (level.ControlledFootballer().HasBall() && IsPathFree(level, kickDelay)) {
                co_await PassToTeammate(level);
                co_await Seconds(kFlight);
                ObserveDummies(level);
            }
        }
    }

protected:
    /// Observes the dummies. Called every frame.
    virtual void ObserveDummies(const LevelContext& level) { dummyTracker.Update(level); }
    virtual bool IsPathFree(const LevelContext& level, float kickDelay) const {
        return dummyTracker.IsPassClear(level.Ball().Position(), TeammateOf(level.ControlledFootballer()).Position(),
                                        kickDelay);
    }

private:
    DummyTracker dummyTracker;
};

class PassCareer1Bot final : public PassBot {
public:
    PassCareer1Bot() { scriptName = "PassCareer1"; }

protected:
    void ObserveDummies(const LevelContext& level) override {
        const float now = level.LevelData().GetObject().FindDescendant("Gate")->Position().z;
        gateSpeed = (now - std::exchange(gateZ, now)) / level.pratciseGame->DeltaTime();
    }
    bool IsPathFree(const LevelContext& level, float kickDelay) const override {
        constexpr float kFlightTime = 1.5f, kTurningPoint = 7.5f, kSafeDistance = 3, kRiskyDistance = 4;
        float futureZ = gateZ + gateSpeed * (kickDelay + kFlightTime);
        // The gate turns back when it reaches the end of its path.
        if (std::abs(futureZ) > kTurningPoint) futureZ = std::copysign(2 * kTurningPoint, futureZ) - futureZ;
        return std::abs(futureZ) < (level.touches.HasReactionDelay() ? kRiskyDistance : kSafeDistance);
    }

private:
    float gateZ = 0, gateSpeed = 0;
};

struct PassCareer3Bot final : PassBot {
    PassCareer3Bot() { scriptName = "PassCareer3"; }
};
struct PassCareer4Bot final : PassBot {
    PassCareer4Bot() { scriptName = "PassCareer4"; }
};

class PassCareer2Bot final : public LevelBot {
public:
    PassCareer2Bot() { scriptName = "PassCareer2"; }

    Routine Play(const LevelContext& level) override {
        // How long to hold the button for a pass to the first, second and third zone, in seconds.
        static constexpr float kHoldTimes[] = {0.08f, 0.3f, 0.23f};
        co_await Seconds(kSettlingTime);
        const PratciseCheckpoint& zone = *level.NextCheckpoint();
        if (level.UsesSwipes()) {
            co_await level.touches.Tap(zone.GetObject().Position(), 1);
        } else {
            co_await level.touches.Hold("Controls/Pass", kHoldTimes[std::clamp(zone.intData, 1, 3) - 1], 1);
        }
    }
};

class PassAndShootBot final : public LevelBot {
public:
    PassAndShootBot() { scriptName = "PassAndShoot"; }

    Routine Play(const LevelContext& level) override {
        constexpr float kShotHoldTime = 0.5f, kSwipeTime = 0.2f;
        constexpr Vec3 kGoal{100, 0, 0};
        const SoccerPlayer &footballer = level.ControlledFootballer(), &teammate = TeammateOf(footballer);
        // The footballer closer to the goal shoots.
        const SoccerPlayer& shooter = footballer.Position().x > teammate.Position().x ? footballer : teammate;
        co_await Seconds(kSettlingTime);
        while (!shooter.HasBall()) {
            if (level.ControlledFootballer().HasBall()) co_await PassToTeammate(level);
            const double deadline = level.pratciseGame->GetWorld().clock.Time() + kFlight;
            co_await Until([&] { return shooter.HasBall() || level.pratciseGame->GetWorld().clock.Time() > deadline; });
        }
        co_await Seconds(2 * kSettlingTime);
        if (level.UsesSwipes()) {
            // Wait until the demonstration at the beginning of the lesson is over.
            if (level.pratciseGame->ActualObjectives() == 0) co_await Seconds(1);
            co_await level.touches.Swipe(shooter.Position(), kGoal, kSwipeTime, 2);
        } else {
            co_await level.touches.Hold("Controls/Shoot", kShotHoldTime, 2);
        }
    }
};

const Registration<LevelBot, PassCareer1Bot> kPassCareer1Bot;
const Registration<LevelBot, PassCareer2Bot> kPassCareer2Bot;
const Registration<LevelBot, PassCareer3Bot> kPassCareer3Bot;
const Registration<LevelBot, PassCareer4Bot> kPassCareer4Bot;
const Registration<LevelBot, PassAndShootBot> kPassAndShootBot;

}  // namespace

}  // namespace Corvane::KeldarFootball
