// Bots that run to a finish past opponents with red zones.

#include "game/debug/bots/GauntletBot.h"

namespace Corvane::KeldarFootball {

namespace {

struct MovementCareer2Bot final : GauntletBot {
    MovementCareer2Bot() { script = "MovementCareer2"; }
};
struct MovementCareer3Bot final : GauntletBot {
    MovementCareer3Bot() { script = "MovementCareer3"; }
};
struct InvadersBot final : GauntletBot {
    InvadersBot() { script = "Invaders", finish = 2; }
};
struct DeathOfWallBot final : GauntletBot {
    DeathOfWallBot() { script = "DeathOfWall", finish = 2; }
};
struct PianoTilesCareerBot final : GauntletBot {
    PianoTilesCareerBot() { script = "PianoTilesCareer", finish = 2, speed = 12; }
};

const Joins<LevelBot, MovementCareer2Bot> kMovementCareer2Bot;
const Joins<LevelBot, MovementCareer3Bot> kMovementCareer3Bot;
const Joins<LevelBot, InvadersBot> kInvadersBot;
const Joins<LevelBot, DeathOfWallBot> kDeathOfWallBot;
const Joins<LevelBot, PianoTilesCareerBot> kPianoTilesCareerBot;

}  // namespace

}  // namespace Corvane::KeldarFootball
