// Bots that run through the zones of a course in order.

#include "game/debug/bots/LevelBot.h"

namespace Corvane::KeldarFootball {

namespace {

class CourseBot : public LevelBot {
public:
    Routine Play(const LevelContext& level) override {
        while (const PratciseCheckpoint* zone = level.NextCheckpoint()) {
            level.RunTo(zone->GetObject().Position());
            co_await NextFrame();
        }
        level.touches.ReleaseStick();
    }
};

struct MovementPratciseBot final : CourseBot {
    MovementPratciseBot() { scriptName = "MovementPratcise"; }
};
struct MovementCareer1Bot final : CourseBot {
    MovementCareer1Bot() { scriptName = "MovementCareer1"; }
};

const Registration<LevelBot, MovementPratciseBot> kMovementPratciseBot;
const Registration<LevelBot, MovementCareer1Bot> kMovementCareer1Bot;

}  // namespace

}  // namespace Corvane::KeldarFootball
