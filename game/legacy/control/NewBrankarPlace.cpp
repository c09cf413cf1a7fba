// Part of NewBrankarController: positioning against an attacker, and when to rush out.

#include "game/legacy/control/NewBrankarController.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/flight/FootballMath.h"
#include "game/pitch/goal/Branka.h"

namespace Corvane::KeldarFootball::Player::v2 {

namespace {

Vec3 DirectionTo(Vec3 from, Vec3 to) { return Normalized(Flat(to - from)); }

/// The squared distance within which the goalkeeper rushes at an attacker. It is larger for a sprinting attacker, and
/// smaller for one who faces away from the goalkeeper (`turnedAway` = 1).
float EngageRange(const AbstractController& attacker, float turnedAway) {
    constexpr float kSprintRange = 64, kRunRange = 17, kTurnedAwayRange = 4.28f;
    return attacker.IsSprinting() ? Lerp(kSprintRange, kRunRange, turnedAway)
                                  : Lerp(kRunRange, kTurnedAwayRange, turnedAway);
}

}  // namespace

bool NewBrankarController::IsSelfPositioning() const {
    const BallController* ball = BallController::Instance();
    if (!ball || !Goal() || IsFacingPenalty() || IsPlayerControlled() || HasBall() || IsSavePendingOrPlaying() ||
        !HasFocus())
        return false;
    return !ball->Owner() || !IsTeamMate(ball->Owner());
}

void NewBrankarController::Update() {
    if (!completeUpdateBlock && IsSelfPositioning()) UpdatePositioning();
    LegacyGoalkeeperController::Update();
}

void NewBrankarController::UpdatePositioning() {
    constexpr float kGuardDistance = 4.14f;
    const BallController& ball = *BallController::Instance();
    auto* attacker = dynamic_cast<SoccerPlayer*>(ball.Owner());
    if (!attacker) return Approach(Flat(ball.Position()));
    const Vec3 attackerPosition = Flat(attacker->Position()), home = Flat(BasePosition()), here = Flat(Position());
    const Vec3 guard = attackerPosition + DirectionTo(attackerPosition, home) * kGuardDistance;
    const float turnedAway = Clamp01((glm::dot(attacker->Forward(), GetObject().Forward()) + 1) / 2);
    const AbstractController& controller = *attacker->Controller();
    if (SquaredDistance(here, guard) < EngageRange(controller, turnedAway) && !controller.IsSpecialMove())
        return RushAttacker(*attacker);
    SquaredDistance(guard, home) > SquaredDistance(here, home) ? ComeOffLine(guard) : Approach(guard);
}

void NewBrankarController::Approach(Vec3 point) {
    constexpr float kFar = 5, kAhead = 0.6f;
    const bool isFar = SquaredDistance(Flat(Position()), point) > kFar * kFar;
    MovePlayerTo(point, isFar && glm::dot(DirectionTo(Position(), point), GetObject().Forward()) > kAhead, false, {});
}

/// Makes the goalkeeper come off his line towards the attacker. The farther away the attacker is, the shorter the
/// distance.
void NewBrankarController::ComeOffLine(Vec3 guardPosition) {
    constexpr float kNear = 5, kFar = 40, kMaxStep = 25, kStepReduction = 13, kMinMove = 4;
    const Vec3 home = Flat(BasePosition()), here = Flat(Position());
    const float squaredDistance = SquaredDistance(here, guardPosition);
    const float share = Clamp01((squaredDistance - kNear * kNear) / (kFar * kFar - kNear * kNear));
    const float step = std::min(kMaxStep - kStepReduction * share, glm::distance(home, guardPosition));
    const Vec3 point = home + DirectionTo(home, guardPosition) * step;
    if (SquaredDistance(here, point) > kMinMove * kMinMove) {
        MovePlayerTo(point, false, false, {});
    } else {
        ClearTarget();
    }
}

/// Makes the goalkeeper tackle the attacker, unless the goalkeeper is behind his base position or has turned back
/// towards it.
void NewBrankarController::RushAttacker(SoccerPlayer& attacker) {
    constexpr float kClose = 11;
    const Vec3 home = Flat(BasePosition()), here = Flat(Position());
    const Vec3 ahead = Normalized(Flat(GetObject().Forward()));
    const bool isBehindHome = glm::dot(here - home, Goal()->Forward()) < 0;
    const auto line = FootballMath::LineLineIntersection(here, ahead, home, kForward);
    const bool facesLine = line && glm::dot(DirectionTo(here, *line), ahead) > 0 && glm::distance(here, *line) < kClose;
    ClearTarget();
    if (!isBehindHome && !facesLine && CanTackle()) {
        player->SetTackleTarget(&attacker);
        return player->TacklePlayer(false, IsOnKeepersLeft(attacker.Position()) ? 1 : 2);
    }
    if (glm::dot(DirectionTo(here, attacker.Position()), ahead) < 0) LookAt(Flat(attacker.Position()));
}

}  // namespace Corvane::KeldarFootball::Player::v2
