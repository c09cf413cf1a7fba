// Past two opponents into the zone, by a pass when they come near, and a shot.

#include "game/debug/bots/LevelBot.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball {

namespace {

class AttackingPratciseBot final : public LevelBot {
public:
    AttackingPratciseBot() { script = "AttackingPratcise"; }

    Routine Play(const LevelView& level) override {
        constexpr float kInside = 66, kTarget = 80, kMiddle = 0.3f;
        constexpr float kSees = 20, kTricks = 9, kFlight = 0.8f;
        while (true) {
            const SoccerPlayer& man = level.Man();
            const Vec3 at = man.Position();
            const float free = FreeWay(level);
            if (!man.HasBall()) {
                if (level.Ball().IsMoving()) {
                    level.thumbs.LetGo();  // a pass, which he goes for himself
                } else {
                    level.RunTo(level.Ball().Position());
                }
            } else if (at.x > kInside) {
                co_await Shoot(level);
                co_await Seconds(kFlight);
            } else if (free < kTricks) {
                co_await level.thumbs.Tap(level.Swipes() ? "Controls/SwipeSpecial" : "Controls/Special", 1);
            } else if (free < kSees && level.Sees(Mate(level).Position())) {
                co_await Pass(level);
                co_await Seconds(kFlight);
            } else {
                level.RunTo({kTarget, 0, at.z * kMiddle});
            }
            co_await NextFrame();
        }
    }

private:
    static SoccerPlayer& Mate(const LevelView& level) {
        const Team& team = *level.Man().ParentTeam();
        return *team.GetPlayer(team.GetPlayer(0) == &level.Man() ? 1 : 0);
    }

    static Routine Pass(const LevelView& level) {
        constexpr float kHold = 0.2f, kAhead = 8;
        const Vec3 meeting = Mate(level).Position() + Mate(level).Forward() * kAhead;
        if (level.Swipes()) return level.thumbs.Tap(meeting, 1);
        level.RunTo(meeting);  // that is where the pass goes
        return level.thumbs.Hold("Controls/Pass", kHold, 1);
    }

    static Routine Shoot(const LevelView& level) {
        constexpr float kHold = 0.3f, kSwipe = 0.25f, kLength = 20;
        constexpr Vec3 kGoal{100, 0, 0};
        const Vec3 from = level.Man().Position();
        level.RunTo(kGoal);
        if (!level.Swipes()) return level.thumbs.Hold("Controls/Shoot", kHold, 1);
        return level.thumbs.Swipe(from, from + Normalized(kGoal - from) * kLength, kSwipe, 1);
    }

    /// To the nearest opponent before him.
    static float FreeWay(const LevelView& level) {
        constexpr float kRunning = 28;  // units a second, at each other
        float least = std::numeric_limits<float>::max();
        for (const SoccerPlayer* opponent : level.host->OtherTeam(level.Man().ParentTeam())->Players()) {
            const Vec3 way = opponent->Position() - level.Man().Position();
            if (glm::dot(way, level.Man().Forward()) > 0) least = std::min(least, glm::length(way));
        }
        return least - level.Lead() * kRunning;
    }
};

const Joins<LevelBot, AttackingPratciseBot> kBot;

}  // namespace

}  // namespace Corvane::KeldarFootball
