// A bot for the level AttackingPratcise. It passes before the first opponents arrive, gets past the next ones with a
// trick, and shoots from the target zone.

#include "game/debug/bots/LevelBot.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball {

namespace {

class AttackingPratciseBot final : public LevelBot {
public:
    AttackingPratciseBot() { scriptName = "AttackingPratcise"; }

    Routine Play(const LevelContext& level) override {
        constexpr float kShootingX = 66, kPassDistance = 20, kTrickDistance = 12, kClosingSpeed = 16, kRunDistance = 25,
                        kFlightTime = 0.8f;
        constexpr Vec3 kTargetZone{80, 0, 0};
        bool hasPassed = false;
        while (true) {
            const Vec3 position = level.ControlledFootballer().Position();
            const OpponentsAhead ahead = FindOpponentsAhead(level);
            if (!level.ControlledFootballer().HasBall()) {
                level.RunTo(level.Ball().Position());
            } else if (position.x > kShootingX) {
                co_await Shoot(level);
                co_await Seconds(kFlightTime);
            } else if (!hasPassed &&
                       ahead.nearestDistance < kPassDistance + level.TouchReactionDelay() * kClosingSpeed) {
                hasPassed = true;
                co_await Pass(level);
                co_await Seconds(kFlightTime);
            } else if (ahead.nearestDistance < kTrickDistance + level.TouchReactionDelay() * kClosingSpeed) {
                co_await level.touches.Tap(level.UsesSwipes() ? "Controls/SwipeSpecial" : "Controls/Special", 1);
            } else {
                level.RunTo(ahead.count == 2 ? Vec3(position.x + kRunDistance, 0, ahead.middleZ) : kTargetZone);
            }
            co_await NextFrame();
        }
    }

private:
    static Routine Pass(const LevelContext& level) {
        if (!level.UsesSwipes()) return level.touches.Tap("Controls/Pass", 1);
        const auto& players = level.ControlledFootballer().ParentTeam()->Players();
        const SoccerPlayer& teammate = *players[players[0] == &level.ControlledFootballer() ? 1 : 0];
        return level.touches.Tap(teammate.Position() + teammate.FocusOffsetByTime(level.TouchReactionDelay()), 1);
    }

    static Routine Shoot(const LevelContext& level) {
        constexpr float kHoldTime = 0.3f, kSwipeTime = 0.25f, kSwipeLength = 20;
        constexpr Vec3 kGoal{100, 0, 0};
        const Vec3 from = level.ControlledFootballer().Position();
        level.RunTo(kGoal);
        if (!level.UsesSwipes()) return level.touches.Hold("Controls/Shoot", kHoldTime, 1);
        return level.touches.Swipe(from, from + Normalized(kGoal - from) * kSwipeLength, kSwipeTime, 1);
    }

    struct OpponentsAhead {
        int count = 0;
        float nearestDistance = std::numeric_limits<float>::max();  // distance to the nearest opponent
        float middleZ = 0;                                          // z of the point midway between two opponents
    };
    static OpponentsAhead FindOpponentsAhead(const LevelContext& level) {
        OpponentsAhead seen;
        for (const SoccerPlayer* opponent :
             level.pratciseGame->OtherTeam(level.ControlledFootballer().ParentTeam())->Players()) {
            const Vec3 offset = opponent->Position() - level.ControlledFootballer().Position();
            if (offset.x < 0 || !level.CanSee(opponent->Position())) continue;
            ++seen.count;
            seen.nearestDistance = std::min(seen.nearestDistance, glm::length(offset));
            seen.middleZ += opponent->Position().z / 2;
        }
        return seen;
    }
};

const Registration<LevelBot, AttackingPratciseBot> kAttackingPratciseBot;

}  // namespace

}  // namespace Corvane::KeldarFootball
