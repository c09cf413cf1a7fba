#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Shakes what it sits on: the answer to a tap on something that is locked.
class Shaker : public Component {
public:
    static void Describe(Type<Shaker>& type) { type.Action("Shake", &Shaker::Shake); }
    void Shake() { time = 0; }
    void Update() override;

private:
    float time = -1;  ///< since it began; below 0: at rest
};

}  // namespace Corvane::KeldarFootball
