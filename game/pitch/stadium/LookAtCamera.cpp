#include "game/pitch/stadium/LookAtCamera.h"

#include "game/foundation/basics/UpdateOrder.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<LookAtCamera> kLookAtCamera;
}

void LookAtCamera::Describe(Type<LookAtCamera>& type) { type.SetLateUpdateOrder(LateUpdateOrder::kAfterCamera); }

void LookAtCamera::OnStart() {
    if (const Camera* camera = Camera::Main(GetWorld())) cameraObject = &camera->GetObject();
}

void LookAtCamera::LateUpdate() {
    if (cameraObject) GetObject().SetRotation(LookRotation(GetObject().Position() - cameraObject->Position()));
}

}  // namespace Corvane::KeldarFootball
