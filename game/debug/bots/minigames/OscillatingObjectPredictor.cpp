#include "game/debug/bots/minigames/OscillatingObjectPredictor.h"

namespace Corvane::KeldarFootball {

void OscillatingObjectPredictor::Update() {
    const float now = trackedObject->Position().z, dt = trackedObject->GetWorld().clock.DeltaTime();
    if (dt <= 0) return;
    if (std::exchange(hasLastZ, true)) {
        const float before = std::exchange(velocityZ, (now - lastZ) / dt);
        if (before * velocityZ < 0) {
            ++reversalCount;
            (velocityZ > 0 ? lowestZ : highestZ) = lastZ;
        }
    }
    lastZ = now;
}

/// The object's predicted z coordinate after `seconds`, given that it reverses direction at both ends of its path.
float OscillatingObjectPredictor::PredictZ(float seconds) const {
    const float range = highestZ - lowestZ;
    if (!CanPredict() || range <= 0) return lastZ + velocityZ * seconds;
    const float unfolded = std::fmod(lastZ - lowestZ + velocityZ * seconds, 2 * range);
    const float along = unfolded < 0 ? unfolded + 2 * range : unfolded;
    return lowestZ + (along > range ? 2 * range - along : along);
}

KickScheduler::KickScheduler(const LevelContext& level, Vec3 from, Vec3 to) : kickOrigin(from), kickTarget(to) {
    constexpr float kByButton = 1.6f, kBySwipe = 1.4f;
    maxWaitTime = level.touches.HasReactionDelay() ? 9 : 15;
    kickDelay = (level.UsesSwipes() ? kBySwipe : kByButton) + level.TouchReactionDelay();
}

bool KickScheduler::ShouldKick() {
    constexpr float kBallSpeed = 35, kRoom = 0.8f;
    waitTime += World::Get().clock.DeltaTime();
    for (Obstacle& thing : obstacles) thing.predictor.Update();
    return waitTime > maxWaitTime || std::ranges::all_of(obstacles, [this](const Obstacle& thing) {
               const float distance = thing.predictor.ObjectX() - kickOrigin.x;
               const float obstacleZ = thing.predictor.PredictZ(kickDelay + distance / kBallSpeed);
               const float ballZ = Lerp(kickOrigin.z, kickTarget.z, distance / (kickTarget.x - kickOrigin.x));
               return thing.predictor.CanPredict() && std::abs(ballZ - obstacleZ) > thing.halfWidth + kRoom;
           });
}

}  // namespace Corvane::KeldarFootball
