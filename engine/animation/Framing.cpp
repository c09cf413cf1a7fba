#include "engine/animation/Framing.h"

namespace Corvane::Engine {

namespace {

/// The distance from a framing to its target. Without a target, that of the other framing is used.
float ReachBeside(const Framing& framing, const Framing& other) {
    if (framing.targetDistance > 0 || other.targetDistance <= 0) return framing.targetDistance;
    const Vec3 way = other.Ahead(other.targetDistance) - framing.position;
    return std::max(glm::dot(way, framing.rotation * kForward), 0.0f);
}

}  // namespace

Framing Blend(const Framing& from, const Framing& to, float share, float& turn) {
    const Vec3 before = ToEuler(from.rotation), after = ToEuler(to.rotation);
    turn += DeltaAngle(turn, after.y - before.y);
    const float reachBefore = ReachBeside(from, to), reachAfter = ReachBeside(to, from);

    Framing blended;
    blended.rotation =
        FromEuler({Lerp(before.x, after.x, share), before.y + turn * share, LerpAngle(before.z, after.z, share)});
    blended.fieldOfView = Lerp(from.fieldOfView, to.fieldOfView, share);
    blended.targetDistance = Lerp(reachBefore, reachAfter, share);
    blended.position = Lerp(from.Ahead(reachBefore), to.Ahead(reachAfter), share);
    blended.position = blended.Ahead(-blended.targetDistance);
    return blended;
}

void SpringFollower::Follow(Vec3 point, float time, float seconds) {
    if (!hasBegun || time <= 0) {
        *this = {point, kZero, true};
        return;
    }
    const float rate = 2 / time, decay = std::exp(-rate * seconds);
    const Vec3 gap = at - point, push = (velocity + rate * gap) * seconds;
    at = point + (gap + push) * decay;
    velocity = (velocity - rate * push) * decay;
}

}  // namespace Corvane::Engine
