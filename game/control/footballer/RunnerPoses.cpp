// Part of Runner: the poses of a footballer who stands or runs. They don't affect his movement.

#include "game/control/footballer/Runner.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/GameBase.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball::Player::v3 {

namespace {

/// Something that a footballer does while he has nothing else to do, such as putting his hands on his hips.
struct Gesture {
    NameHash weightParameter;  // of the overlay that shows the gesture
    float duration;            // in seconds
    float maxSpeed;            // faster footballers need their arms to run
    bool isRelaxed;            // too relaxed for a footballer who has to react to the ball soon
};
constexpr float kWalking = 0.55f, kJogging = 0.8f;
/// The order in which every footballer makes these gestures. Each begins with a different one.
constexpr Gesture kGestures[] = {
    {HashName("handsOnHips"), 3.5f, kWalking, true},   {HashName("points"), 1.6f, kJogging, true},
    {HashName("wipesForehead"), 1.5f, kJogging, true}, {HashName("looksAround"), 3, kWalking, false},
    {HashName("handOnHip"), 4, kWalking, true},        {HashName("handsOnKnees"), 3, kWalking, true},
    {HashName("claps"), 1.2f, kJogging, false},        {HashName("handsOnHips"), 2.5f, kWalking, true},
};

}  // namespace

void Runner::UpdatePoses(bool hasBall) {
    constexpr float kBallAtFeet = 1, kReady = 2;  // positions in the animator's blend of stand poses; upright: 0
    constexpr float kSlowJogging = 0.5f;          // a footballer who is faster runs upright
    const float readiness = hasBall ? 0 : Readiness();
    animator->SetFloat("standPose", hasBall ? kBallAtFeet : readiness * kReady);
    animator->SetFloat("jogCrouch", Clamp01(2 * readiness - 1) * Clamp01((1 - speed) / (1 - kSlowJogging)));
    // Only during play, because the arms would otherwise affect the position of the ball at a throw-in.
    const GameBase* game = GameBase::Instance();
    const bool isAtEase = !hasBall && game && game->IsPlaying();
    animator->SetFloat("jogEase", isAtEase ? (1 - readiness) * PersonalFraction() : 0);
    UpdateStridePhase(hasBall);
    UpdateGesture(hasBall, readiness > 0);
}

/// A number from 0 to 1 that depends on his shirt number, to make footballers move differently.
float Runner::PersonalFraction() const {
    constexpr float kGoldenRatio = 0.618f;  // its multiples are spread evenly
    const float number = float(player->PlayerNumber()) * kGoldenRatio;
    return number - std::floor(number);
}

/// Makes a footballer who waits for a restart of a match, or who is far from the ball, do something else every few
/// seconds. `isAlert` is true if he has to react to the ball soon.
void Runner::UpdateGesture(bool hasBall, bool isAlert) {
    constexpr float kMinPause = 0.3f, kMaxPause = 4;  // differ, so that they don't all move at the same time
    constexpr float kBlendTime = 0.5f, kTimeToGetReady = 0.15f;
    const GameBase* game = GameBase::Instance();
    const bool isInMatch = game && !game->AllPlayers().empty();
    const bool isBusy = !isInMatch || hasBall || (game->IsPlaying() && (isAlert || IsPlayerControlled()));
    if (isBusy) {
        gestureTime = 0;
    } else if (gestureWeight == 0 && gestureTime < -std::lerp(kMinPause, kMaxPause, PersonalFraction())) {
        do gesture = (gesture.value_or(size_t(player->PlayerNumber())) + 1) % std::size(kGestures);
        while (isAlert && kGestures[*gesture].isRelaxed);
        gestureTime = kGestures[*gesture].duration;
    }
    gestureTime -= DeltaTime();
    if (!gesture) return;
    const auto& [weightParameter, duration, maxSpeed, isRelaxed] = kGestures[*gesture];
    const bool isPossible = !isBusy && speed < maxSpeed && !(isAlert && isRelaxed);
    gestureWeight = MoveTowards(gestureWeight, isPossible && gestureTime > 0 ? 1.0f : 0.0f,
                                DeltaTime() / (isPossible ? kBlendTime : kTimeToGetReady));
    animator->SetFloat(weightParameter, SmoothStep(gestureWeight));
}

/// Makes footballers who started to run at the same time fall out of step. The carrier's steps stay in time with the
/// ball.
void Runner::UpdateStridePhase(bool hasBall) {
    constexpr float kMaxOffset = 0.25f;
    constexpr float kChange = 0.2f, kChangeWithBall = 0.4f;  // per second
    if (animationState.IsAnyTransition()) return;
    const float offset = hasBall ? 0 : kMaxOffset * (2 * PersonalFraction() - 1);
    const float step = DeltaTime() * (hasBall ? kChangeWithBall : kChange);
    stridePhase = animationState.IsInLocomotion() ? MoveTowards(stridePhase, offset, step) : 0;
    animator->SetFloat("stridePhase", stridePhase);
}

/// How ready he looks to react to the ball, from 0 to 1. Defenders close to the ball crouch with their feet apart, and
/// the carrier's teammates only bend their knees.
float Runner::Readiness() const {
    constexpr float kNearBall = 12, kFarFromBall = 45, kFarFromSetPiece = 90, kMaxOfAttackers = 0.5f;
    const GameBase* game = GameBase::Instance();
    const BallController* ball = BallController::Instance();
    const bool isSetPiece = bool(SetPiece::Current());
    if (!ball || !game || !(game->IsPlaying() || isSetPiece)) return 0;
    const float farFromBall = isSetPiece ? kFarFromSetPiece : kFarFromBall;
    const BallOwner* owner = ball->CurrentOrLastOwner();
    const bool isAttacking = owner && Team::IsSameTeam(owner->ParentTeam(), player->ParentTeam());
    const float distance = glm::distance(Flat(ball->GetObject().Position()), Flat(Position()));
    const float closeness = Clamp01((farFromBall - distance) / (farFromBall - kNearBall));
    return isAttacking ? closeness * kMaxOfAttackers : closeness;
}

}  // namespace Corvane::KeldarFootball::Player::v3
