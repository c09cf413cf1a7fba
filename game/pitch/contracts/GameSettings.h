#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Determines which actions footballers may perform in a scene.
class GameSettings : public Component {
public:
    static void Describe(Engine::Type<GameSettings>& type);

    bool allowShooting = true, allowShortPass = true, useShortPassMaxRange = true, allowDirectPass = true;
    bool allowMovement = true;
    /// If false, legacy AI footballers don't tackle, and all footballers can take a loose ball even while sliding or
    /// falling.
    bool allowTackle = true;
    bool allowSprint = true;
    float shortPassMinRange = 1, shortPassMaxRange = 12;
};

}  // namespace Corvane::KeldarFootball
