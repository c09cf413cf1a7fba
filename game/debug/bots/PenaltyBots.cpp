
#include "game/debug/bots/LevelBot.h"
#include "game/debug/bots/TurnArrow.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball {

namespace {

class PenaltyBot : public LevelBot {
public:
    explicit PenaltyBot(std::string_view name) { scriptName = name; }

    Routine Play(const LevelContext& level) override {
        return level.pratciseGame->IsTakingPenalty() ? Shoot(level) : Dive(level);
    }

private:
    /// Shoots into a random corner of the goal. Bots with perfect touches aim between the heights of the goalkeeper's
    /// low and high dives.
    static Routine Shoot(const LevelContext& level) {
        constexpr float kSettlingTime = 0.5f, kHoldTime = 0.9f, kSwipeTime = 0.25f, kYaw = 20;
        constexpr Vec3 kCorner{100, 2.2f, 6};
        const float side = RandomSide(level), elevation = level.touches.HasReactionDelay() ? 14 : 10;
        co_await Seconds(kSettlingTime);
        if (level.UsesSwipes()) {
            co_await level.touches.Swipe(level.Ball().Position(), kCorner * Vec3(1, 1, side), kSwipeTime, 1);
        } else {
            co_await TurnArrow(level.touches, {-side * kYaw, elevation});
            co_await level.touches.Hold("Controls/Shoot", kHoldTime, 1);
        }
    }

    /// Dives once the penalty taker starts his run-up. Bots with perfect touches always dive to the correct side. Other
    /// bots have to guess, unless the lesson shows the side.
    static Routine Dive(const LevelContext& level) {
        constexpr float kReadTime = 0.5f, kDiveOffset = 4;
        const SoccerPlayer& taker = *level.LevelData().teamA->GetPlayer(0);
        const bool isLesson = level.UsesSwipes() && !level.pratciseGame->gameControls->inputEnabled;
        const Clock& clock = level.pratciseGame->GetWorld().clock;
        co_await Until([&] { return isLesson ? clock.IsPaused() : taker.IsLocked(); });
        if (isLesson) co_await RealSeconds(kReadTime);
        const bool knowsSide = isLesson || !level.touches.HasReactionDelay();
        const float side = !knowsSide ? RandomSide(level) : taker.PenaltyDefenseRandomAngle().x < 0 ? 1.0f : -1.0f;
        if (level.UsesSwipes()) {
            const Vec3 keeper = level.ControlledFootballer().Position();
            co_await level.touches.Tap(Vec3(keeper.x, kDiveOffset, side * kDiveOffset), 1);
        } else {
            co_await level.touches.Tap(side > 0 ? "Controls/DiveLeft" : "Controls/DiveRight", 1);
        }
    }

    static float RandomSide(const LevelContext& level) {
        return level.pratciseGame->GetWorld().random.Range(0, 2) == 0 ? -1.0f : 1.0f;
    }
};

struct KicksCareer2Bot final : PenaltyBot {
    KicksCareer2Bot() : PenaltyBot("KicksCareer2") {}
};
struct PenaltyPratciseBot final : PenaltyBot {
    PenaltyPratciseBot() : PenaltyBot("PenaltyPratcise") {}
};

const Registration<LevelBot, KicksCareer2Bot> kKicksCareer2Bot;
const Registration<LevelBot, PenaltyPratciseBot> kPenaltyPratciseBot;

}  // namespace

}  // namespace Corvane::KeldarFootball
