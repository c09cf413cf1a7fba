#include "engine/animation/Clip.h"

namespace Corvane::Engine {

void ClipEvent::Describe(Type<ClipEvent>& type) {
    type.Field("name", &ClipEvent::name);
    type.Field("number", &ClipEvent::number);
    type.Field("time", &ClipEvent::time);
}

void ClipTrack::Describe(Type<ClipTrack>& type) {
    type.Field("child", &ClipTrack::child);
    type.Field("field", &ClipTrack::field);
    type.Field("curves", &ClipTrack::curves);
}

void Clip::Describe(Type<Clip>& type) {
    type.Field("name", &Clip::name);
    type.Field("length", &Clip::length);
    type.Field("loops", &Clip::loops);
    type.Field("events", &Clip::events);
    type.Field("rootRight", &Clip::rootRight);
    type.Field("rootUp", &Clip::rootUp);
    type.Field("rootForward", &Clip::rootForward);
    type.Field("rootTurn", &Clip::rootTurn);
    type.Field("keys", &Clip::keys);
    type.Field("stride", &Clip::stride);
    type.Field("shaper", &Clip::shaper);
    type.Field("tracks", &Clip::tracks);
}

namespace {

Vec3 TurnFlat(Vec3 v, float degrees) {
    if (degrees == 0) return v;
    const float sine = std::sin(Radians(degrees)), cosine = std::cos(Radians(degrees));
    return {v.x * cosine + v.z * sine, v.y, v.z * cosine - v.x * sine};
}

}  // namespace

RootMotion RootMotion::Then(const RootMotion& next) const {
    return {move + TurnFlat(next.move, turn), turn + next.turn};
}

RootMotion Mix(const RootMotion& from, const RootMotion& to, float share) {
    return {from.move + (to.move - from.move) * share, from.turn + (to.turn - from.turn) * share};
}

RootMotion Clip::RootBetween(float from, float to) const {
    const auto between = [&](const Curve& curve) { return curve.IsEmpty() ? 0 : curve.At(to) - curve.At(from); };
    const Vec3 move(between(rootRight), between(rootUp), between(rootForward));
    return {rootTurn.IsEmpty() ? move : TurnFlat(move, -rootTurn.At(from)), between(rootTurn)};
}

const ClipEvent* Clip::FindEvent(std::string_view event) const {
    const auto found = std::ranges::find(events, event, &ClipEvent::name);
    return found == events.end() ? nullptr : &*found;
}

}  // namespace Corvane::Engine
