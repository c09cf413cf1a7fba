#include "game/control/keeper/KeeperPost.h"

#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/contracts/LevelRules.h"
#include "game/pitch/contracts/MatchRules.h"
#include "game/pitch/goal/Branka.h"
#include "game/pitch/stadium/Stadium.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball {

// ---- His home ----

void KeeperPost::SetPosition(bool force) {
    if (position && !force) return;
    position = keeper->Position();
    position->y = keeper->Controller()->DefaultY();
}
void KeeperPost::SetRotation(bool force) {
    if (!rotation || force) rotation = keeper->GetObject().Rotation();
}

bool KeeperPost::SendHome() {
    constexpr float kAtHome = 2.5f;
    if (glm::distance(Flat(keeper->Position()), Flat(Position())) <= kAtHome) return false;
    keeper->Controller()->MovePlayerTo(Position(), false, false, {});
    return true;
}

void KeeperPost::Step(Vec3 way, bool isPenalty, std::optional<Vec3> seen) const {
    constexpr float kBetweenPosts = 7.7f;
    Object& body = keeper->GetObject();
    const Vec3 from = body.Position(), to = from + way;
    if (isPenalty) return body.SetPosition({from.x, to.y, std::clamp(to.z, -kBetweenPosts, kBetweenPosts)});
    const BallController* ball = BallController::Instance();
    const Vec3 ballOrOwner = ball && ball->HasOwner() ? ball->Owner()->Position() : ball ? ball->Position() : from;
    const Vec3 gaze = Normalized(Flat(seen.value_or(ballOrOwner) - from));
    body.SetPlace(to, gaze == kZero ? body.Rotation() : LookAlong(gaze));
}

// ---- What he sees ----

Branka* KeeperPost::Goal() const { return keeper->ParentTeam() ? keeper->ParentTeam()->branka.Get() : nullptr; }

bool KeeperPost::IsTeamMate(const BallOwner* other) const {
    return other && Team::Equal(other->ParentTeam(), keeper->ParentTeam());
}

bool KeeperPost::IsBallInArea() const {
    const Stadium* stadium = Stadium::Instance();
    const BallController* ball = BallController::Instance();
    return !stadium || !keeper->ParentTeam() ||
           (ball && stadium->IsInPenaltyArea(ball->Position(), keeper->ParentTeam()->fieldSide));
}

bool KeeperPost::IsInRange(Vec3 point) const {
    const Branka* goal = Goal();
    const float range = goal ? goal->GetGkReactionRange() : -1;
    return range < 0 || glm::distance(Flat(point), Flat(Position())) < range;
}

// ---- The ball that he follows ----

bool KeeperPost::MayFollowBall() const {
    const MatchRules* match = MatchRules::Instance();
    const LevelRules* level = LevelRules::Instance();
    return (!match || match->IsPlaying()) && (!level || level->CanAcceptBall()) && !keeper->HasBall() && !isOut;
}

namespace {
/// A level in which the human shoots penalties: the keeper only waits for them.
bool IsPenaltyLevel() {
    const LevelRules* level = LevelRules::Instance();
    return level && level->mode == PratciseGameMode::PenaltyAttacking;
}
}  // namespace

bool KeeperPost::Follow() {
    const BallController* ball = BallController::Instance();
    if (hasFocus || !MayFollowBall() || IsPenaltyLevel() || !ball) return false;
    const BallOwner* last = ball->HasOwner() ? ball->Owner() : ball->PreviousOwner();
    const bool isPassToHim = !ball->HasOwner() && keeper->IsPasee();
    return hasFocus = isPassToHim || !IsTeamMate(last);
}

bool KeeperPost::LeaveAlone() {
    if (!hasFocus || IsPenaltyLevel()) return false;
    hasFocus = false;
    return true;
}

bool KeeperPost::LosesFocus() const {
    const BallController* ball = BallController::Instance();
    if (!MayFollowBall() || !ball) return true;
    return ball->HasOwner() ? IsTeamMate(ball->Owner()) : !IsBallInArea();
}

// ---- The ball in the human's hands ----

void KeeperPost::Hold(bool inHands, float seconds) {
    isHolding = inHands;
    MatchRules* match = MatchRules::Instance();
    if (!inHands || !keeper->IsPlayerControlled() || !match || match->gameState == GameState::PenaltyDefending) return;
    timeLeft = seconds;
    match->ToggleTimer(true);
    match->UpdateBrankarTimer(int(std::ceil(timeLeft)));
}

void KeeperPost::LetGo() {
    isHolding = false;
    if (MatchRules* match = MatchRules::Instance()) match->ToggleTimer(false);
}

void KeeperPost::CountDown(bool isFree) {
    MatchRules* match = MatchRules::Instance();
    if (!isHolding || !keeper->IsPlayerControlled() || !match || !match->IsTimerActive()) return;
    if (isFree) timeLeft -= keeper->Delta();
    match->UpdateBrankarTimer(int(std::ceil(std::max(timeLeft, 0.0f))));
    if (timeLeft >= 0) return;
    ForceBrankarHandShoot();
    match->ToggleTimer(false);
}

void KeeperPost::ForceBrankarHandShoot() {
    const Team* team = keeper->ParentTeam();
    const bool isLeft = !team || team->fieldSide == FieldSide::Left;
    const float distance = 20 + keeper->GetWorld().random.Range(-10.0f, 10.0f);
    keeper->SetAngle(isLeft ? 90 : -90);
    keeper->SetShotPower(0.75f);
    keeper->ShootBall({isLeft ? -distance : distance, 0, 0}, false);
    MatchRules::Instance()->SetWasGK_KickIn(true);
    isHolding = false;
}

}  // namespace Corvane::KeldarFootball
