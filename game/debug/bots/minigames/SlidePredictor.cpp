#include "game/debug/bots/minigames/SlidePredictor.h"

namespace Corvane::KeldarFootball {

void SlidePredictor::Look() {
    const float now = thing->Position().z, dt = thing->GetWorld().clock.Delta();
    if (dt <= 0) return;
    if (std::exchange(hasSeen, true)) {
        const float before = std::exchange(speed, (now - last) / dt);
        if (before * speed < 0) {
            ++turns;
            (speed > 0 ? low : high) = last;
        }
    }
    last = now;
}

/// Extrapolates the movement, and reflects it at both turning points.
float SlidePredictor::At(float seconds) const {
    const float range = high - low;
    if (!IsSure() || range <= 0) return last + speed * seconds;
    const float unfolded = std::fmod(last - low + speed * seconds, 2 * range);
    const float along = unfolded < 0 ? unfolded + 2 * range : unfolded;
    return low + (along > range ? 2 * range - along : along);
}

GapPredictor::GapPredictor(const LevelView& level, Vec3 from, Vec3 to) : from(from), to(to) {
    constexpr float kByButton = 1.6f, kBySwipe = 1.4f;
    patience = level.thumbs.IsClumsy() ? 9 : 15;
    untilKick = (level.UsesSwipes() ? kBySwipe : kByButton) + level.TouchDelay();
}

bool GapPredictor::IsFree() {
    constexpr float kBallSpeed = 35, kRoom = 0.8f;
    waited += World::Get().clock.Delta();
    for (Thing& thing : things) thing.sight.Look();
    return waited > patience || std::ranges::all_of(things, [this](const Thing& thing) {
               const float distance = thing.sight.X() - from.x;
               const float obstacleZ = thing.sight.At(untilKick + distance / kBallSpeed);
               const float ballZ = Lerp(from.z, to.z, distance / (to.x - from.x));
               return thing.sight.IsSure() && std::abs(ballZ - obstacleZ) > thing.half + kRoom;
           });
}

}  // namespace Corvane::KeldarFootball
