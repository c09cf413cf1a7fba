// Bot that passes from one footballer to the next, past all dummies.

#include "game/debug/bots/DummyTracker.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball {

namespace {

class SaveTheBallBot final : public LevelBot {
public:
    SaveTheBallBot() { scriptName = "SaveTheBall"; }

    Routine Play(const LevelView& level) override {
        constexpr float kSwing = 0.22f, kTap = 0.1f, kHold = 0.3f, kFlight = 0.8f, kSettling = 0.4f;
        const float untilKick = level.TouchDelay() + kSwing + (level.UsesSwipes() ? kTap : kHold);
        const Clock& clock = level.host->GetWorld().clock;
        const double ready = clock.Time() + kSettling;  // until then, the bot watches how the dummies move
        dummies = {};
        while (true) {
            co_await NextFrame();
            dummies.Update(level);
            const SoccerPlayer& footballer = level.ControlledFootballer();
            const SoccerPlayer* next = footballer.ParentTeam()->GetPlayer(footballer.PlayerNumber());
            if (clock.Time() < ready || !next || !footballer.HasBall() || !Faces(footballer, *next)) continue;
            if (!dummies.IsPassClear(level.Ball().Position(), next->Position(), untilKick)) continue;
            if (level.UsesSwipes()) {
                co_await level.touches.Tap(next->Position(), 1);
            } else {
                co_await level.touches.Hold("Controls/Pass", kHold, 1);
            }
            co_await Seconds(kFlight);
        }
    }

private:
    static bool Faces(const SoccerPlayer& footballer, const SoccerPlayer& next) {
        return glm::dot(footballer.Forward(), Normalized(next.Position() - footballer.Position())) > 0.998f;
    }

    DummyTracker dummies;
};

const Registration<LevelBot, SaveTheBallBot> kSaveTheBallBot;

}  // namespace

}  // namespace Corvane::KeldarFootball
