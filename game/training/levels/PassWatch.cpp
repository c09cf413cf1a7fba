#include "game/training/levels/PassWatch.h"

namespace Corvane::KeldarFootball {

PassWatch::Fate PassWatch::Follow(const BallController& ball, const BallOwner* passer) {
    const bool isMoving = ball.IsMoving(), isOwned = ball.HasOwner();
    if (isMoving && !isOwned) isFree = true;
    if (isMoving || !isFree) return Fate::None;
    if (!isOwned) return Fate::Stopped;
    isFree = false;
    return ball.Owner() == passer ? Fate::Returned : Fate::Received;
}

bool PassWatch::IsPast(const BallController& ball, Vec3 place) {
    constexpr float kReach = 10;
    const Vec3 way = place - ball.Position();
    return glm::dot(ball.Movement()->Forward(), way) < 0 && glm::length(way) > kReach;
}

bool PassWatch::IsPromising(const BallController& ball, const BallOwner& receiver) {
    constexpr float kSlow = 4;
    if (!ball.IsMoving() || IsPast(ball, receiver.Position())) return false;
    const bool comesNearer = glm::dot(ball.Movement()->Forward(), receiver.Position() - ball.Position()) >= 0;
    return comesNearer || glm::length(ball.Movement()->Velocity()) >= kSlow;
}

}  // namespace Corvane::KeldarFootball
