#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Shakes its object when the player taps something that is locked.
class Shaker : public Component {
public:
    static void Describe(Type<Shaker>& type) { type.Action("Shake", &Shaker::Shake); }
    void Shake() { timeSinceStart = 0; }
    void Update() override;

private:
    float timeSinceStart = -1;  ///< in seconds; negative when idle
};

}  // namespace Corvane::KeldarFootball
