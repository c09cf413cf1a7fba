#include "game/training/levels/PassTracker.h"

namespace Corvane::KeldarFootball {

PassTracker::Fate PassTracker::Follow(const BallController& ball, const BallOwner* passer) {
    const bool isMoving = ball.IsMoving(), isOwned = ball.HasOwner();
    if (isMoving && !isOwned) isFree = true;
    if (isMoving || !isFree) return Fate::None;
    if (!isOwned) return Fate::Stopped;
    isFree = false;
    return ball.Owner() == passer ? Fate::Returned : Fate::Received;
}

}  // namespace Corvane::KeldarFootball
