#include "game/pitch/stadium/OneSided.h"

#include "engine/scene/Camera.h"
#include "engine/ui/Canvas.h"

namespace Corvane::KeldarFootball {

namespace {
const Register<OneSided> kRegistered;
}

void OneSided::Describe(Type<OneSided>& type) {
    type.LateOrder(100);  // after the camera
}

void OneSided::LateStep() {
    if (!eye || !eye->IsActive()) eye = Camera::Main(GetWorld());
    Canvas* canvas = GetObject().Get<Canvas>();
    if (!eye || !canvas) return;
    const Vec3 towardsEye = eye->GetObject().Position() - GetObject().Position();
    const bool isRead = glm::dot(towardsEye, GetObject().Forward()) < 0;
    if (canvas->IsEnabled() != isRead) canvas->SetEnabled(isRead);
}

}  // namespace Corvane::KeldarFootball
