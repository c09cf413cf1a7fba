#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// A billboard. Its forward axis always points away from the main camera.
class LookAtCamera : public Component {
public:
    static void Describe(Type<LookAtCamera>& type);
    void OnStart() override;
    void LateUpdate() override;

private:
    Ref<Object> cameraObject;
};

}  // namespace Corvane::KeldarFootball
