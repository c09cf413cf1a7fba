#include "game/pitch/contracts/GameSettings.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<GameSettings> kGameSettings;
}

void GameSettings::Describe(Engine::Type<GameSettings>& type) {
    type.Fields<&GameSettings::allowShooting, &GameSettings::allowShortPass, &GameSettings::useShortPassMaxRange,
                &GameSettings::allowDirectPass, &GameSettings::allowMovement, &GameSettings::allowTackle,
                &GameSettings::allowSprint, &GameSettings::shortPassMinRange, &GameSettings::shortPassMaxRange>();
}

}  // namespace Corvane::KeldarFootball
