#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Turns an object towards the main camera, like a billboard. The object's forward axis points away from the camera.
class LookAtCamera : public Component {
public:
    static void Describe(Type<LookAtCamera>& type);
    void OnStart() override;
    void LateUpdate() override;

private:
    Ref<Object> cameraObject;
};

}  // namespace Corvane::KeldarFootball
