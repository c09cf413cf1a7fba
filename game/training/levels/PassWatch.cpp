#include "game/training/levels/PassWatch.h"

#include "game/pitch/ball/BallOwner.h"

namespace Corvane::KeldarFootball {

PassWatch::Fate PassWatch::Follow(const BallController& ball, const BallOwner* passer) {
    const bool isMoving = ball.IsMoving(), isOwned = ball.HasOwner();
    if (isMoving && !isOwned) isFree = true;
    if (isMoving || !isFree) return Fate::None;
    if (!isOwned) return Fate::Stopped;
    isFree = false;
    return ball.Owner() == passer ? Fate::Returned : Fate::Received;
}

bool PassWatch::IsPromising(const BallController& ball, const BallOwner& receiver) {
    constexpr float kClose = 10, kSlow = 4;
    if (!ball.IsMoving()) return false;
    const Vec3 way = receiver.Position() - ball.Position();
    if (glm::dot(ball.Movement()->Forward(), Normalized(way)) >= 0) return true;
    return glm::length(way) <= kClose && glm::length(ball.Movement()->Velocity()) >= kSlow;
}

}  // namespace Corvane::KeldarFootball
