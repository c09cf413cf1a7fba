// What PlayerController does differently for a goalkeeper.

#include "game/control/footballer/PlayerController.h"
#include "game/control/footballer/Smoothing.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/MatchRules.h"

namespace Corvane::KeldarFootball::Player::v3 {

bool PlayerController::FacesPenalty() const {
    const GameBase* game = GameBase::Instance();
    return IsKeeper() && game && game->IsPenalty();
}

/// He moves sideways while he looks at the ball.
void PlayerController::StrafeToGuard() {
    if (isPenaltyMode) {
        const float side = glm::dot(GetObject().Right(), desiredDir);
        if (side != 0) strafe.x = std::copysign(speed, side);
        return;
    }
    desiredDirDot = 1;
    const BallController* ball = BallController::Instance();
    if (!ball) return;
    const Vec3 ballOrOwner = ball->HasOwner() ? ball->Owner()->Position() : ball->Position();
    const Vec3 ahead = Normalized(Flat(SaveFocusPoint().value_or(ballOrOwner) - Position()));
    const Vec3 right(ahead.z, 0, -ahead.x);
    const Vec2 wanted = Normalized(Vec2(glm::dot(right, timedDir), glm::dot(ahead, timedDir)));
    if (HasFocus()) {
        SmoothStrafe(wanted, settings.strafeAcceleration);
    } else {
        strafe = wanted;
    }
}

void PlayerController::SmoothStrafe(Vec2 wanted, float slowness) {
    for (int i = 0; i < 2; ++i)
        strafe[i] = SmoothDamp(strafe[i], wanted[i], strafeVelocity[i], 0.1f * slowness, Delta());
}

void PlayerController::UpdateKeeperPoses(bool hasBall) {
    enum StandPose { Free, BallAtFeet, Ready, BallInHands };
    const bool isGoalKick = SetPiece::Current().Ours() == SetPiece::GoalKick;
    const bool inHands = hasBall && player->BallInHands();
    UpdateStance(hasBall || isGoalKick);
    animator->SetFloat("standPose", float(inHands ? BallInHands : hasBall ? BallAtFeet : isGoalKick ? Free : Ready));
    animator->SetFloat("jogPose", inHands ? 1 : 0);
    animator->SetFloat("gkStance", isThreatened ? 1 : 0);
}

/// He crouches when somebody comes near with the ball, until the danger is a little further off.
void PlayerController::UpdateStance(bool isSafe) {
    constexpr float kComesNear = 25, kGoesAway = 28;
    const BallController* ball = BallController::Instance();
    const BallOwner* owner = ball ? ball->Owner() : nullptr;
    if (isSafe || !owner || !HasFocus()) {
        isThreatened = false;
        return;
    }
    const float distance = glm::distance(Flat(owner->Position()), Flat(BasePosition()));
    isThreatened = distance < (isThreatened ? kGoesAway : kComesNear);
}

}  // namespace Corvane::KeldarFootball::Player::v3
