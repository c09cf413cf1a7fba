#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// The actions that a scene allows its footballers.
class GameSettings : public Component {
public:
    static void Describe(Engine::Type<GameSettings>& type);

    bool allowShooting = true, allowShortPass = true, useShortPassMaxRange = true, allowDirectPass = true;
    bool allowMovement = true;
    bool allowTackle = true;  ///< if false, a footballer who touches the ball takes it only if nobody else has it
    bool allowSprint = true;
    float shortPassMinRange = 1, shortPassMaxRange = 12;
};

}  // namespace Corvane::KeldarFootball
