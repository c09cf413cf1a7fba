// Bots that run to the finish and avoid the red zones around opponents.

#include "game/debug/bots/ZoneAvoidingBot.h"

namespace Corvane::KeldarFootball {

namespace {

struct MovementCareer2Bot final : ZoneAvoidingBot {
    MovementCareer2Bot() { scriptName = "MovementCareer2"; }
};
struct MovementCareer3Bot final : ZoneAvoidingBot {
    MovementCareer3Bot() { scriptName = "MovementCareer3"; }
};
struct InvadersBot final : ZoneAvoidingBot {
    InvadersBot() { scriptName = "Invaders", finishZoneNumber = 2; }
};
struct DeathOfWallBot final : ZoneAvoidingBot {
    DeathOfWallBot() { scriptName = "DeathOfWall", finishZoneNumber = 2; }
};
struct PianoTilesCareerBot final : ZoneAvoidingBot {
    PianoTilesCareerBot() { scriptName = "PianoTilesCareer", finishZoneNumber = 2, runSpeed = 12; }
};

const Registration<LevelBot, MovementCareer2Bot> kMovementCareer2Bot;
const Registration<LevelBot, MovementCareer3Bot> kMovementCareer3Bot;
const Registration<LevelBot, InvadersBot> kInvadersBot;
const Registration<LevelBot, DeathOfWallBot> kDeathOfWallBot;
const Registration<LevelBot, PianoTilesCareerBot> kPianoTilesCareerBot;

}  // namespace

}  // namespace Corvane::KeldarFootball
