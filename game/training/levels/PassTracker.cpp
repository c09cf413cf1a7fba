#include "game/training/levels/PassTracker.h"

namespace Corvane::KeldarFootball {

PassTracker::Result PassTracker::Update(const BallController& ball, const BallOwner* passer) {
    const bool isMoving = ball.IsMoving(), isOwned = ball.HasOwner();
    if (isMoving && !isOwned) isBallFree = true;
    if (isMoving || !isBallFree) return Result::None;
    if (!isOwned) return Result::Stopped;
    isBallFree = false;
    return ball.Owner() == passer ? Result::Returned : Result::Received;
}

}  // namespace Corvane::KeldarFootball
