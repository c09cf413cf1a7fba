#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Determines which actions footballers may perform in a scene.
class GameSettings : public Component {
public:
    static void Describe(Engine::Type<GameSettings>& type);

    bool allowShooting = true, allowShortPass = true, useShortPassMaxRange = true, allowDirectPass = true;
    bool allowMovement = true;
    /// Whether legacy AI footballers may tackle. If false, footballers can take a loose ball even while they are
    /// sliding or falling.
    bool allowTackle = true;
    bool allowSprint = true;
    float shortPassMinRange = 1, shortPassMaxRange = 12;
};

}  // namespace Corvane::KeldarFootball
