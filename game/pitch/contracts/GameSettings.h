#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// The actions that a scene allows its footballers.
class GameSettings : public Component {
public:
    static void Describe(Engine::Type<GameSettings>& type);

    bool allowShooting = true, allowShortPass = true, useShortPassMaxRange = true, allowDirectPass = true;
    bool allowMovement = true;
    /// Whether the legacy AI may tackle. If false, even a sliding or falling footballer can take a loose ball.
    bool allowTackle = true;
    bool allowSprint = true;
    float shortPassMinRange = 1, shortPassMaxRange = 12;
};

}  // namespace Corvane::KeldarFootball
