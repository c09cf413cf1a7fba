#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Always turns its back to the main camera, as a flat picture must to be seen.
class LookAtCamera : public Component {
public:
    static void Describe(Type<LookAtCamera>& type);
    void OnStart() override;
    void LateStep() override;

private:
    Ref<Object> eye;
};

}  // namespace Corvane::KeldarFootball
