#include "engine/animation/Clip.h"

namespace Corvane::Engine {

void ClipEvent::Describe(Type<ClipEvent>& type) {
    type.Fields<&ClipEvent::name, &ClipEvent::number, &ClipEvent::time>();
}

void ClipTrack::Describe(Type<ClipTrack>& type) {
    type.Fields<&ClipTrack::child, &ClipTrack::field, &ClipTrack::curves>();
}

void Clip::Describe(Type<Clip>& type) {
    type.Fields<&Clip::name, &Clip::length, &Clip::loops, &Clip::events, &Clip::rootRight, &Clip::rootUp,
                &Clip::rootForward, &Clip::rootTurn, &Clip::forwardParameter, &Clip::turnParameter,
                &Clip::forwardScaleCurve, &Clip::isMotionAlongHeading, &Clip::keys, &Clip::stride, &Clip::tracks>();
}

namespace {

Vec3 RotateYaw(Vec3 v, float degrees) {
    if (degrees == 0) return v;
    const float sine = std::sin(Radians(degrees)), cosine = std::cos(Radians(degrees));
    return {v.x * cosine + v.z * sine, v.y, v.z * cosine - v.x * sine};
}

}  // namespace

RootMotion RootMotion::Then(const RootMotion& next) const {
    return {translation + RotateYaw(next.translation, yaw), yaw + next.yaw};
}

RootMotion Mix(const RootMotion& from, const RootMotion& to, float t) {
    return {from.translation + (to.translation - from.translation) * t, from.yaw + (to.yaw - from.yaw) * t};
}

RootMotion RootMotion::RelativeToEnd(const RootMotion& point) const {
    return {RotateYaw(point.translation - translation, -yaw), point.yaw - yaw};
}

RootMotion Clip::RootMotionBetween(float startTime, float endTime, float forwardScale, float turnScale) const {
    // Integration step in normalised time. Within a step, a curved path is approximated by a straight line.
    constexpr float kStep = 0.04f;
    if (isMotionAlongHeading && std::abs(endTime - startTime) > 1.5f * kStep) {
        const float middle = startTime + (endTime > startTime ? kStep : -kStep);
        return RootMotionBetween(startTime, middle, forwardScale, turnScale)
            .Then(RootMotionBetween(middle, endTime, forwardScale, turnScale));
    }
    const auto between = [&](const Curve& curve) {
        return curve.IsEmpty() ? 0 : curve.Evaluate(endTime) - curve.Evaluate(startTime);
    };
    const Vec3 move(between(rootRight), between(rootUp), forwardScale * between(rootForward));
    const float turn = turnScale * between(rootTurn);
    if (isMotionAlongHeading) return {RotateYaw(move, turn / 2), turn};
    return {rootTurn.IsEmpty() ? move : RotateYaw(move, -turnScale * rootTurn.Evaluate(startTime)), turn};
}

const ClipEvent* Clip::FindEvent(std::string_view eventName) const {
    const auto found = std::ranges::find(events, eventName, &ClipEvent::name);
    return found == events.end() ? nullptr : &*found;
}

}  // namespace Corvane::Engine
