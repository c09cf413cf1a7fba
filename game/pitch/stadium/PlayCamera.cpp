#include "game/pitch/stadium/PlayCamera.h"

namespace Corvane::KeldarFootball {

namespace {
const Register<PlayCamera> kRegistered;
}

void PlayCamera::Describe(Type<PlayCamera>& type) {
    type.Field("fromBall", &PlayCamera::fromBall);
    type.Field("down", &PlayCamera::down);
    type.Field("farthestX", &PlayCamera::farthestX);
    type.Field("nearestZ", &PlayCamera::nearestZ);
    type.Field("farthestZ", &PlayCamera::farthestZ);
    type.Field("haste", &PlayCamera::haste);
}

Vec3 PlayCamera::PlaceFor(Vec3 ball) const {
    return {std::clamp(ball.x, -farthestX, farthestX) + fromBall.x, fromBall.y,
            std::clamp(ball.z + fromBall.z, nearestZ, farthestZ)};
}

void PlayCamera::Follow(Vec3 ball) {
    Object& eye = GetObject();
    eye.SetPosition(Lerp(eye.Position(), PlaceFor(ball), haste * GetWorld().clock.RealDelta()));
}

void PlayCamera::JumpTo(Vec3 ball) { GetObject().SetPlace(PlaceFor(ball), FromEuler({down, 0, 0})); }

}  // namespace Corvane::KeldarFootball
