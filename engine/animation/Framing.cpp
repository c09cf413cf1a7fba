#include "engine/animation/Framing.h"

namespace Corvane::Engine {

namespace {

/// The distance from a camera to its target. If the camera has no target, the distance to the other camera's target is
/// used.
float DistanceToTarget(const Framing& framing, const Framing& other) {
    if (framing.targetDistance > 0 || other.targetDistance <= 0) return framing.targetDistance;
    const Vec3 toTarget = other.PointAhead(other.targetDistance) - framing.position;
    return std::max(glm::dot(toTarget, framing.rotation * kForward), 0.0f);
}

}  // namespace

Framing Blend(const Framing& from, const Framing& to, float t, float& totalYaw) {
    const Vec3 fromAngles = ToEuler(from.rotation), toAngles = ToEuler(to.rotation);
    totalYaw += DeltaAngle(totalYaw, toAngles.y - fromAngles.y);
    const float fromDistance = DistanceToTarget(from, to), toDistance = DistanceToTarget(to, from);

    Framing blended;
    blended.rotation = FromEuler(
        {Lerp(fromAngles.x, toAngles.x, t), fromAngles.y + totalYaw * t, LerpAngle(fromAngles.z, toAngles.z, t)});
    blended.fieldOfView = Lerp(from.fieldOfView, to.fieldOfView, t);
    blended.targetDistance = Lerp(fromDistance, toDistance, t);
    blended.position = Lerp(from.PointAhead(fromDistance), to.PointAhead(toDistance), t);
    blended.position = blended.PointAhead(-blended.targetDistance);
    return blended;
}

void SpringFollower::Follow(Vec3 point, float lag, float seconds) {
    if (!hasStarted || lag <= 0) {
        *this = {point, kZero, true};
        return;
    }
    const float rate = 2 / lag, decay = std::exp(-rate * seconds);
    const Vec3 gap = position - point, push = (velocity + rate * gap) * seconds;
    position = point + (gap + push) * decay;
    velocity = (velocity - rate * push) * decay;
}

}  // namespace Corvane::Engine
