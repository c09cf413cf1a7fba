#include "game/training/levels/PassTracker.h"

namespace Corvane::KeldarFootball {

PassTracker::Result PassTracker::Update(const BallController& ball, const BallOwner* passer) {
    const bool isMoving = ball.IsMoving(), isOwned = ball.HasOwner();
    if (isMoving && !isOwned) isFree = true;
    if (isMoving || !isFree) return Result::None;
    if (!isOwned) return Result::Stopped;
    isFree = false;
    return ball.Owner() == passer ? Result::Returned : Result::Received;
}

}  // namespace Corvane::KeldarFootball
