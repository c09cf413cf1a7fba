#include "game/pitch/contracts/AbstractController.h"

#include "game/pitch/marks/Sipka.h"
#include "game/pitch/marks/TackleIndicators.h"

namespace Corvane::KeldarFootball {

void AbstractController::Describe(Engine::Type<AbstractController>& type) {
    type.Field("indicators", &AbstractController::indicators).MarkOptional();
    type.Field("smeroveSipky", &AbstractController::smeroveSipky).MarkOptional();
    type.Field("selectorTransform", &AbstractController::selectorTransform).MarkOptional();
    type.Field("cameraTransform", &AbstractController::cameraTransform).MarkOptional();
}

void AbstractController::SetArrows(Sipka* arrow) { smeroveSipky = arrow; }

void AbstractController::EnableArrow(bool enabled) {
    if (smeroveSipky) smeroveSipky->GetObject().SetActive(enabled);
}

void AbstractController::LookAt(Vec3 target) {
    const Vec3 direction = Flat(target - GetObject().Position());
    if (direction != kZero) GetObject().SetRotation(YawRotation(Yaw(direction)));
}

void AbstractController::SetRotation(float yaw) { GetObject().SetRotation(YawRotation(yaw)); }

void AbstractController::DestinationToWorldSpace(Vec3 rootDirection, Vec3 destination, LocomotionParams& params,
                                                 bool isPivoting) {
    constexpr float kAlmostBehind = 179;  // less than 180, so that left and right stay distinct
    const float dot = glm::dot(rootDirection, Normalized(destination));
    const bool isToTheRight = rootDirection.x * destination.z - rootDirection.z * destination.x < 0;
    const float angle = AngleBetween(rootDirection, destination) * (isToTheRight ? 1.0f : -1.0f);

    params.speed = std::min(glm::dot(destination, destination), 1.0f);
    params.angleCheck = std::clamp(angle, -kAlmostBehind, kAlmostBehind);
    if (!isPivoting) params.angle = params.angleCheck;
    params.direction = dot < 0 ? 1 : 1 - std::min(dot, 1.0f);
    if (params.angleCheck < 0) params.direction = -params.direction;
}

}  // namespace Corvane::KeldarFootball
