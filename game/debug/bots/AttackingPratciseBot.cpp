// Past two opponents into the zone, and a shot.

#include "game/debug/bots/LevelBot.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball {

namespace {

class AttackingPratciseBot final : public LevelBot {
public:
    AttackingPratciseBot() { script = "AttackingPratcise"; }

    Routine Play(const LevelView& level) override {
        constexpr float kFlight = 0.8f;
        while (true) {
            const Vec3 at = level.Man().Position();
            if (!level.Man().HasBall()) {
                level.RunTo(level.Ball().Position());
            } else if (at.x > kShootsFrom) {
                co_await Shoot(level);
                co_await Seconds(kFlight);
            } else if (IsPressed(level)) {
                co_await level.thumbs.Tap(level.Swipes() ? "Controls/SwipeSpecial" : "Controls/Special", 1);
            } else {
                level.RunTo({kShootsFrom + 10, 0, at.z * 0.6f});
            }
            co_await NextFrame();
        }
    }

private:
    static constexpr float kShootsFrom = 66;

    static Routine Shoot(const LevelView& level) {
        constexpr float kHold = 0.3f, kSwipe = 0.25f, kLength = 20;
        constexpr Vec3 kGoal{100, 0, 0};
        const Vec3 from = level.Man().Position();
        if (!level.Swipes()) return level.thumbs.Hold("Controls/Shoot", kHold, 1);
        return level.thumbs.Swipe(from, from + Normalized(kGoal - from) * kLength, kSwipe, 1);
    }

    /// A trick takes him past whoever comes near.
    static bool IsPressed(const LevelView& level) {
        constexpr float kNear = 7, kRunning = 28;  // units; units a second that two run at each other with
        const Team* theirs = level.host->OtherTeam(level.Man().ParentTeam());
        return std::ranges::any_of(theirs->Players(), [&](const SoccerPlayer* opponent) {
            const Vec3 way = opponent->Position() - level.Man().Position();
            return glm::length(way) < kNear + level.Lead() * kRunning && glm::dot(way, level.Man().Forward()) > 0;
        });
    }
};

const Joins<LevelBot, AttackingPratciseBot> kBot;

}  // namespace

}  // namespace Corvane::KeldarFootball
