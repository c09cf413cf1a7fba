#include "game/match/director/LastAttack.h"

#include "game/pitch/ball/BallController.h"
#include "game/pitch/ball/BallOwner.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/stadium/Stadium.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball {

void LastAttack::OnBallReceived() {
    if (!isBallInFlight) return;
    isBallInFlight = false;
    isGracePeriodActive = true;
    elapsedGraceTime = 0;
}

/// Whether the period may end now. If a footballer has received the ball after time was up, the attack continues for at
/// least half a second.
bool LastAttack::UpdateAndCheckIfOver(float deltaTime) {
    constexpr float kGrace = 0.5f;
    const BallController& ball = *BallController::Instance();
    if (isGracePeriodActive && ball.HasOwner()) {
        elapsedGraceTime += deltaTime;
        if (elapsedGraceTime <= kGrace) return false;
        Reset();
    }
    return CheckIfAttackIsOver(ball);
}

bool LastAttack::CheckIfAttackIsOver(const BallController& ball) {
    const Stadium& stadium = *Stadium::Instance();
    if (const BallOwner* owner = ball.Owner()) {
        if (owner->IsLocked()) return false;
        if (owner->Type() == FieldObjectType::Goalkeeper) return true;
        if (!stadium.IsInAttackingPosition(owner->Position(), owner->ParentTeam()->fieldSide)) return true;
        return owner->Controller()->IsInactive() && !isFinalPassAllowed;
    }
    if (ball.IsMoving()) {
        if (isFinalPassAllowed && !isBallInFlight) {
            Reset();
            isBallInFlight = true;
        }
        return false;
    }
    const bool isHarmless = !stadium.IsInAttackingPosition(ball.Position()) || ball.IsInactive();
    return isHarmless && !isFinalPassAllowed;
}

}  // namespace Corvane::KeldarFootball
