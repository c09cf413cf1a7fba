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
                &Clip::rootForward, &Clip::rootTurn, &Clip::forwardBy, &Clip::turnBy, &Clip::forwardScaleCurve,
                &Clip::isMotionAlongHeading, &Clip::keys, &Clip::stride, &Clip::tracks>();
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

RootMotion Clip::RootMotionBetween(float from, float to, float forwardScale, float turnScale) const {
    // Integration step in normalised time. Each step approximates a curved path by a straight line.
    constexpr float kStep = 0.04f;
    if (isMotionAlongHeading && std::abs(to - from) > 1.5f * kStep) {
        const float middle = from + (to > from ? kStep : -kStep);
        return RootMotionBetween(from, middle, forwardScale, turnScale)
            .Then(RootMotionBetween(middle, to, forwardScale, turnScale));
    }
    const auto between = [&](const Curve& curve) { return curve.IsEmpty() ? 0 : curve.At(to) - curve.At(from); };
    const Vec3 move(between(rootRight), between(rootUp), forwardScale * between(rootForward));
    const float turn = turnScale * between(rootTurn);
    if (isMotionAlongHeading) return {RotateYaw(move, turn / 2), turn};
    return {rootTurn.IsEmpty() ? move : RotateYaw(move, -turnScale * rootTurn.At(from)), turn};
}

const ClipEvent* Clip::FindEvent(std::string_view event) const {
    const auto found = std::ranges::find(events, event, &ClipEvent::name);
    return found == events.end() ? nullptr : &*found;
}

}  // namespace Corvane::Engine
