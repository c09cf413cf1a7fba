#include "game/pitch/stadium/LookAtCamera.h"

namespace Corvane::KeldarFootball {

namespace {
const Register<LookAtCamera> kLookAtCamera;
}

void LookAtCamera::Describe(Type<LookAtCamera>& type) {
    type.LateOrder(100);  // after the camera
}

void LookAtCamera::OnStart() {
    if (const Camera* camera = Camera::Main(GetWorld())) eye = &camera->GetObject();
}

void LookAtCamera::LateStep() {
    if (eye) GetObject().SetRotation(LookAlong(GetObject().Position() - eye->Position()));
}

}  // namespace Corvane::KeldarFootball
