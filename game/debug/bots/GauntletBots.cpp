// Bots that run to the finish and avoid the red zones around opponents.

#include "game/debug/bots/GauntletBot.h"

namespace Corvane::KeldarFootball {

namespace {

struct MovementCareer2Bot final : GauntletBot {
    MovementCareer2Bot() { scriptName = "MovementCareer2"; }
};
struct MovementCareer3Bot final : GauntletBot {
    MovementCareer3Bot() { scriptName = "MovementCareer3"; }
};
struct InvadersBot final : GauntletBot {
    InvadersBot() { scriptName = "Invaders", finishNumber = 2; }
};
struct DeathOfWallBot final : GauntletBot {
    DeathOfWallBot() { scriptName = "DeathOfWall", finishNumber = 2; }
};
struct PianoTilesCareerBot final : GauntletBot {
    PianoTilesCareerBot() { scriptName = "PianoTilesCareer", finishNumber = 2, runSpeed = 12; }
};

const Registration<LevelBot, MovementCareer2Bot> kMovementCareer2Bot;
const Registration<LevelBot, MovementCareer3Bot> kMovementCareer3Bot;
const Registration<LevelBot, InvadersBot> kInvadersBot;
const Registration<LevelBot, DeathOfWallBot> kDeathOfWallBot;
const Registration<LevelBot, PianoTilesCareerBot> kPianoTilesCareerBot;

}  // namespace

}  // namespace Corvane::KeldarFootball
