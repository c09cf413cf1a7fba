#include "game/pitch/footballer/SoccerPlayer.h"

#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/contracts/IBrankarController.h"
#include "game/pitch/contracts/MatchRules.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<SoccerPlayer> kSoccerPlayer;
constexpr double kTackleTimeout = 0.3;
}  // namespace

void SoccerPlayer::Describe(Engine::Type<SoccerPlayer>& type) { type.Base<BallOwner>(); }

void SoccerPlayer::OnEnable() {
    BallController* ball = BallController::Instance();
    if (ball && IsGoalkeeper()) ball->OwnerChanged.Subscribe<&SoccerPlayer::OnBallOwnerChanged>(this);
}

void SoccerPlayer::OnDisable() {
    if (BallController* ball = BallController::Instance())
        ball->OwnerChanged.Unsubscribe<&SoccerPlayer::OnBallOwnerChanged>(this);
}

void SoccerPlayer::Setup() {
    const auto updateReach = [](ProceduralAnimation::Reach& reach, const ProceduralAnimation* animation, float speed) {
        if (animation) reach = animation->GetProceduralParams(speed);
    };
    updateReach(tackleReach, controller->GetTackleAnimation(), controller->TackleAnimSpeedMod());
    if (const ProceduralAnimation* animation = controller->GetTackleAnimation()) {
        earliestTackleReach = animation->EarliestEventReach(controller->TackleAnimSpeedMod());
    }
    updateReach(slideReach, controller->GetSlideAnimation(), controller->TackleAnimSpeedMod());
    updateReach(gkLeftTackleReach, controller->GetZakrokAnimation(true), controller->ZakrokAnimSpeedMod());
    updateReach(gkRightTackleReach, controller->GetZakrokAnimation(false), controller->ZakrokAnimSpeedMod());
}

IBrankarController* SoccerPlayer::KeeperController() const {
    return controller ? controller->As<IBrankarController>() : nullptr;
}

// ---- Available actions ----

bool SoccerPlayer::CanMove() const {
    const GameBase* game = GameBase::Instance();
    if (IsGoalkeeper() && game && game->IsFacingPenalty()) return !isLocked && !HasBall();
    return generation == int(PlayerGeneration::Third) || !isLocked;
}

bool SoccerPlayer::CanBeTackled() const {
    return !isLocked && !IsThrowingIn() && GetWorld().clock.Time() >= tackleProtectionEnd;
}

void SoccerPlayer::StartTackleProtection() { tackleProtectionEnd = GetWorld().clock.Time() + kTackleTimeout; }

void SoccerPlayer::SafeUnlock() {
    if (!isLocked) return;
    Lock(false);
    if (HasBall()) ball->Unlock(this);
}

void SoccerPlayer::ResetPosition(std::optional<float> teamLerp) {
    TeamMember::ResetPosition(teamLerp);
    StartTackleProtection();
    isPasee = false;
}

void SoccerPlayer::StartPlaying() {
    ChangeState(PlayerState::Idle, true);
    isPasee = false;
    PlayerStartedPlaying.Raise();
}

// ---- The ball ----

void SoccerPlayer::GiveBall(BallController* newBall, bool toHands, bool changeParent, bool shouldNotifyMatch) {
    if (IsGoalkeeper()) {
        GiveBallGk(newBall, toHands, changeParent, shouldNotifyMatch);
    } else {
        GiveBallDefault(newBall, toHands, changeParent);
    }
    lastPositionWithBall = Position();
}

void SoccerPlayer::GiveBallGk(BallController* newBall, bool toHands, bool changeParent, bool shouldNotifyMatch) {
    const float height = newBall ? newBall->Position().y : 0;
    Kicker::GiveBall(newBall, toHands, changeParent, false);
    if (newBall && changeParent) controller->ChangeBallAnchor(toHands);
    controller->GiveBall(HasBall(), toHands);

    MatchRules* match = MatchRules::Instance();
    if (!match) return;
    IBrankarController* keeper = KeeperController();
    if (newBall && match->IsFacingPenalty() && keeper && !controller->IsAnimating()) keeper->GrabBall(height);

    const bool shouldReport = match->IsPenalty() || (match->IsPlaying() && !IsInHumanTeam());
    if (shouldNotifyMatch && HasBall() && shouldReport) match->SetGoalKeeperHasBall();
}

void SoccerPlayer::GiveBallDefault(BallController* newBall, bool toHands, bool changeParent) {
    StartTackleProtection();
    const bool isInFlight = newBall && newBall->IsPassed() && !newBall->CanBeFocused();
    canShootFirstTime = isInFlight && !IsPlayerControlled();
    Kicker::GiveBall(newBall, toHands, changeParent, false);
    if (newBall && changeParent) controller->ChangeBallAnchor(toHands);
    controller->GiveBall(newBall != nullptr, toHands);
}

void SoccerPlayer::SetIsPasee() {
    isPasee = true;
    desiredPaseePosition.reset();
}
void SoccerPlayer::SetIsPasee(Vec3 desiredPosition) {
    SetIsPasee();
    desiredPaseePosition = desiredPosition;
}
bool SoccerPlayer::HasDesiredPaseePosition(Vec3& position) const {
    position = desiredPaseePosition.value_or(kZero);
    return desiredPaseePosition.has_value();
}
bool SoccerPlayer::IsPursuingBall() const { return isPasee || (IsPlayerControlled() && controller->IsLockedOnBall()); }
void SoccerPlayer::OnBallOwnerChanged(BallOwner* owner) {
    if (owner) isPasee = false;
}

}  // namespace Corvane::KeldarFootball
