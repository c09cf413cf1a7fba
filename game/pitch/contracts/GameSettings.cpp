#include "game/pitch/contracts/GameSettings.h"

namespace Corvane::KeldarFootball {

namespace {
const Register<GameSettings> kGameSettings;
}

void GameSettings::Describe(Engine::Type<GameSettings>& type) {
    type.Field("allowShooting", &GameSettings::allowShooting);
    type.Field("allowShortPass", &GameSettings::allowShortPass);
    type.Field("useShortPassMaxRange", &GameSettings::useShortPassMaxRange);
    type.Field("allowDirectPass", &GameSettings::allowDirectPass);
    type.Field("allowMovement", &GameSettings::allowMovement);
    type.Field("allowTackle", &GameSettings::allowTackle);
    type.Field("allowSprint", &GameSettings::allowSprint);
    type.Field("shortPassMinRange", &GameSettings::shortPassMinRange);
    type.Field("shortPassMaxRange", &GameSettings::shortPassMaxRange);
}

}  // namespace Corvane::KeldarFootball
