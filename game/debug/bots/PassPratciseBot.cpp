// A bot for the level PassPratcise, which passes to the teammate whom the passer is facing.

#include "game/debug/bots/LevelBot.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball {

namespace {

class PassPratciseBot final : public LevelBot {
public:
    PassPratciseBot() { scriptName = "PassPratcise"; }

    Routine Play(const LevelContext& level) override {
        constexpr float kSettlingTime = 0.4f, kHoldTime = 0.3f, kFlightTime = 2;
        while (true) {
            co_await Seconds(kSettlingTime);
            const SoccerPlayer& footballer = level.ControlledFootballer();
            if (!footballer.HasBall() || footballer.Controller()->IsMoving()) continue;
            if (level.UsesSwipes()) {
                co_await level.touches.Tap(TeammateAhead(footballer).Position(), 1);
            } else {
                co_await level.touches.Hold("Controls/Pass", kHoldTime, 1);
            }
            co_await Seconds(kFlightTime);
        }
    }

private:
    static const SoccerPlayer& TeammateAhead(const SoccerPlayer& footballer) {
        const auto players = footballer.ParentTeam()->Players();
        const auto ahead = [&](const SoccerPlayer* teammate) {
            return glm::dot(Normalized(teammate->Position() - footballer.Position()), footballer.Forward());
        };
        const SoccerPlayer* best = nullptr;
        for (const SoccerPlayer* teammate : players) {
            if (teammate != &footballer && (!best || ahead(teammate) > ahead(best))) best = teammate;
        }
        return *best;
    }
};

const Registration<LevelBot, PassPratciseBot> kPassPratciseBot;

}  // namespace

}  // namespace Corvane::KeldarFootball
