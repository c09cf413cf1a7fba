// A bot for the level SaveTheBall, which passes from one footballer to the next, past all dummies.

#include "game/debug/bots/DummyTracker.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball {

namespace {

class SaveTheBallBot final : public LevelBot {
public:
    SaveTheBallBot() { scriptName = "SaveTheBall"; }

    Routine Play(const LevelContext& level) override {
        constexpr float kKickTime = 0.22f, kTapTime = 0.1f, kHoldTime = 0.3f, kFlightTime = 0.8f, kSettlingTime = 0.4f;
        const float kickDelay = level.TouchReactionDelay() + kKickTime + (level.UsesSwipes() ? kTapTime : kHoldTime);
        const Clock& clock = level.pratciseGame->GetWorld().clock;
        // Before this time, the bot only measures how fast the dummies move.
        const double readyTime = clock.Time() + kSettlingTime;
        dummyTracker = {};
        while (true) {
            co_await NextFrame();
            dummyTracker.Update(level);
            const SoccerPlayer& footballer = level.ControlledFootballer();
            const SoccerPlayer* next = footballer.ParentTeam()->GetPlayer(footballer.PlayerNumber());
            if (clock.Time() < readyTime || !next || !footballer.HasBall() || !IsFacing(footballer, *next)) continue;
            if (!dummyTracker.IsPassClear(level.Ball().Position(), next->Position(), kickDelay)) continue;
            if (level.UsesSwipes()) {
                co_await level.touches.Tap(next->Position(), 1);
            } else {
                co_await level.touches.Hold("Controls/Pass", kHoldTime, 1);
            }
            co_await Seconds(kFlightTime);
        }
    }

private:
    static bool IsFacing(const SoccerPlayer& footballer, const SoccerPlayer& next) {
        return glm::dot(footballer.Forward(), Normalized(next.Position() - footballer.Position())) > 0.998f;
    }

    DummyTracker dummyTracker;
};

const Registration<LevelBot, SaveTheBallBot> kSaveTheBallBot;

}  // namespace

}  // namespace Corvane::KeldarFootball
