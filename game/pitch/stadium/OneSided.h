#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Hides the canvas on its object from a main camera behind it, who would read mirrored letters.
class OneSided : public Component {
public:
    static void Describe(Type<OneSided>& type);
    void LateStep() override;

private:
    Ref<Camera> eye;
};

}  // namespace Corvane::KeldarFootball
