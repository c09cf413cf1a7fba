#include "game/control/touch/SwipeControlScheme.h"

#include "engine/device/Input.h"
#include "game/control/touch/JoystickEventHandler.h"
#include "game/control/touch/PlayerInputManager.h"
#include "game/control/touch/Reaction.h"
#include "game/control/touch/SetPieceAiming.h"
#include "game/control/widgets/PowerBooster.h"
#include "game/control/widgets/SwipeTrail.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/contracts/PitchLayers.h"
#include "game/pitch/flight/FootballMath.h"
#include "game/pitch/footballer/SoccerPlayer.h"
#include "game/pitch/goal/Branka.h"
#include "game/pitch/marks/PenaltyArrow.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr float kMaxTapTime = 0.5f;

/// The real time at which the gesture's finger touched the screen.
double TouchTime(const Gesture& gesture) { return World::Get().clock.RealTime() - gesture.duration; }

uint32_t GrassLayer() { return Layers::Mask({PitchLayers::Ground}); }
uint32_t GoalWallLayer() { return Layers::Mask({PitchLayers::GoalWall}); }

/// True if a point is on the pitch, or close enough to it to be the target of a pass.
bool IsPassTarget(Vec3 point) { return std::abs(point.x) < 100 && std::abs(point.z) < 65; }

/// True if a loose ball has gone past the controlled footballer.
bool HasBallPassed(const OrderHandler& orders) {
    const Vec3 toFootballer = Flat(orders.ControlledPlayer()->Position() - orders.ball->Position());
    return !orders.ball->IsBallMovingToTarget() && glm::dot(orders.ball->Movement()->Velocity(), toFootballer) < 0;
}

/// True for throw-ins and corners. There is no power bar for them, because they go exactly to the point where the
/// gesture ends.
bool IsKickedToPoint() {
    const SetPiece::Kind piece = SetPiece::Current().kind;
    return piece == SetPiece::ThrowIn || piece == SetPiece::Corner;
}

}  // namespace

void SwipeControlScheme::SetSwipeLengths(float minLength, float lengthAtFullPower) {
    gestureRecognizer.minSwipeLength = minLength;
    fullPowerLength = lengthAtFullPower;
    calibrationGoal = nullptr;
}

void SwipeControlScheme::CalibrateToGoal(Branka& goal) { calibrationGoal = &goal; }

// ---- Frame update ----

void SwipeControlScheme::Update() {
    if (IsInputBlocked()) return CancelGesture();
    (orderHandler.HasBallOrSetPiece() ? lastTimeWithBall : lastTimeWithoutBall) = World::Get().clock.RealTime();
    if (orderHandler.IsBallWithOpponent()) lastTimeOpponentsHadBall = World::Get().clock.RealTime();
    const std::vector<Touch>& touches = World::Get().GetService<Input>().Touches();
    ResumeInterruptedTouch(touches);
    ResumeConsumedTouch(touches);
    const bool hasBegun = std::ranges::count(touches, TouchPhase::Began, &Touch::phase) > 0;
    if (!isChasing && (hasBegun || gestureRecognizer.CurrentGesture().duration > MaxGestureDuration()))
        gestureRecognizer.DiscardRestingThumb();
    const bool endsNow = isChasing ? orderHandler.HasBallOrSetPiece()
                                   : gestureRecognizer.CurrentGesture().duration > MaxGestureDuration();
    gestureRecognizer.isLengthRelativeToScreenHeight = SetPiece::Current().KindForHumanTeam() == SetPiece::GoalKick;
    gestureRecognizer.isStickAreaReserved =
        gestureRecognizer.isLengthRelativeToScreenHeight && GameBase::Settings().canSwipeGoalKicks;
    gestureRecognizer.ballScreenPosition = BallScreenPosition();
    switch (gestureRecognizer.ProcessTouches(touches, endsNow)) {
        case TouchState::Begin:
            BeginGesture();
            break;
        case TouchState::Swipe:
            BeginPowerBar();
            [[fallthrough]];
        case TouchState::Drag:
            UpdatePowerBar();
            UpdateChase();
            UpdateTrail();
            break;
        case TouchState::End:
            UpdatePowerBar();
            FinishGesture(gestureRecognizer.EndGesture());
            break;
        case TouchState::Cancelled:
            gestureRecognizer.EndGesture();
            StopGestureEffects();
            break;
        case TouchState::Unknown:
            break;
    }
    if (!hasBegun || nextTouchFilter == TouchFilter::All) return;
    gestureRecognizer.ConfirmPendingStickTouch();
    consumedTouch.canBecomeSwipe |= std::exchange(nextTouchFilter, TouchFilter::All) == TouchFilter::SwipesOnly;
}

/// The duration in seconds after which a gesture ends even if its finger is still down. It is shorter when the player
/// is facing a penalty, because the goalkeeper would otherwise dive too late.
float SwipeControlScheme::MaxGestureDuration() const {
    constexpr float kDefault = 1, kForDive = 0.25f;
    return inputManager.IsFacingPenalty() && !gestureRecognizer.CurrentGesture().isSwipe ? kForDive : kDefault;
}

bool SwipeControlScheme::IsInputBlocked() const {
    const GameBase* game = GameBase::Instance();
    return !inputManager.inputEnabled || !inputManager.IsAcceptingOrders() || !orderHandler.controller ||
           !orderHandler.ball || (game && game->IsPaused());
}

/// The ball's position on the screen, or empty if the controlled footballer doesn't have the ball.
std::optional<Vec2> SwipeControlScheme::BallScreenPosition() const {
    const Camera* camera = Camera::Main(World::Get());
    if (!camera || !orderHandler.HasBallOrSetPiece()) return {};
    return camera->WorldToScreen(orderHandler.ball->Position());
}

void SwipeControlScheme::BeginGesture() {
    const LevelRules* level = LevelRules::Instance();
    hadPossessionAtStart = orderHandler.ball->IsHumanTeamInPossession();
    isChargingPower = false;
    if (nextTouchFilter != TouchFilter::All || (level && level->waitForTap))
        consumedTouch = {.gesture = gestureRecognizer.EndGesture()};
}

/// Ends all effects of a gesture: the chase, the trail and the power bar.
void SwipeControlScheme::StopGestureEffects() {
    isChasing = false;
    if (trail) trail->End();
    inputManager.PowerBar().EndCharging();
}

void SwipeControlScheme::CancelGesture() {
    const std::vector<Touch>& touches = World::Get().GetService<Input>().Touches();
    if (GameBase::Settings().storesInterruptedTouches) StoreInterruptedTouch(touches);
    gestureRecognizer.TrackStickOnly(touches);
    nextTouchFilter = TouchFilter::All;
    consumedTouch = {};
    StopGestureEffects();
}

// ---- Resting fingers ----

/// Stores a touch on the pitch while play is stopped. If the finger is still down when play resumes, the footballer
/// chases the ball.
void SwipeControlScheme::StoreInterruptedTouch(std::span<const Touch> touches) {
    if (isChasing) interruptedTouch = gestureRecognizer.EndGesture();
    for (const Touch& touch : touches) {
        const bool isOnStick = inputManager.Joystick() && inputManager.Joystick()->CanGrabStickAt(touch.position);
        const bool isOnGrass =
            !isOnStick && !World::Get().GetService<PointerInput>().DidTouchBeginOverUi(touch.fingerId);
        if (touch.phase == TouchPhase::Began && isOnGrass)
            interruptedTouch = {.finger = touch.fingerId, .start = touch.position, .end = touch.position};
    }
}

/// The current touch of the finger that made `gesture`. Returns nullptr if the finger has been lifted, or while a
/// gesture is in progress.
const Touch* SwipeControlScheme::FindHeldTouch(const Gesture& gesture, std::span<const Touch> touches) const {
    const auto touch = std::ranges::find(touches, gesture.finger, &Touch::fingerId);
    const bool isResting = touch != touches.end() && touch->phase != TouchPhase::Began && !touch->HasEnded();
    return isResting && !gestureRecognizer.CurrentGesture().IsTracked() ? &*touch : nullptr;
}

/// Called when play resumes. Makes the footballer chase the ball if the finger stored by StoreInterruptedTouch is still
/// down, unless the player's team has the ball.
void SwipeControlScheme::ResumeInterruptedTouch(std::span<const Touch> touches) {
    Gesture gesture = std::exchange(interruptedTouch, {});
    const Touch* touch = FindHeldTouch(gesture, touches);
    if (!touch || orderHandler.ball->IsHumanTeamInPossession() ||
        gestureRecognizer.ExceedsTapDistance(gesture.end, touch->position))
        return;
    gesture.duration = kMaxTapTime;
    gestureRecognizer.ResumeGesture(gesture);
}

/// Makes the footballer chase the ball if the finger that started play is still down. This doesn't apply while the
/// player's team has the ball, because it would trigger an unwanted pass.
void SwipeControlScheme::ResumeConsumedTouch(std::span<const Touch> touches) {
    constexpr float kMinHoldTime = 0.25f;
    if (const Touch* touch = FindHeldTouch(consumedTouch.gesture, touches)) {
        consumedTouch.gesture.duration += World::Get().clock.RealDeltaTime();
        const bool isSwiping = consumedTouch.canBecomeSwipe &&
                               gestureRecognizer.ExceedsTapDistance(consumedTouch.gesture.start, touch->position);
        const bool isPressing = consumedTouch.gesture.duration >= kMinHoldTime && CanChase() &&
                                !orderHandler.ball->IsHumanTeamInPossession();
        if (!isSwiping && !isPressing) return;
        gestureRecognizer.ResumeGesture(consumedTouch.gesture);
    }
    consumedTouch = {};
}

// ---- While the finger is down ----

/// True if the footballer has the ball, and the current gesture was meant to kick it. If he has only just won the ball,
/// a swipe was meant as a slide tackle.
bool SwipeControlScheme::CanKick() const {
    return orderHandler.HasBallOrSetPiece() && !WasMeantToWinBall(gestureRecognizer.CurrentGesture());
}
bool SwipeControlScheme::CanShoot() const {
    return inputManager.CanPressShootButton() && CanKick() && orderHandler.controller->CanShoot();
}

/// Shows the power bar, which fills with the length of the swipe.
void SwipeControlScheme::BeginPowerBar() {
    isChargingPower =
        CanShoot() && OrderHandler::CanChooseShotPower() && !orderHandler.IsShotPending() && !IsKickedToPoint();
    if (isChargingPower) inputManager.PowerBar().BeginCharging(orderHandler.ControlledPlayer());
}

void SwipeControlScheme::UpdatePowerBar() {
    const Gesture& gesture = gestureRecognizer.CurrentGesture();
    if (!gesture.isSwipe || !isChargingPower || !CanShoot()) return;
    const float length =
        GestureRecognizer::ViewportDistance(gesture.swipeStart, gesture.end, World::Get().GetService<Screen>().size);
    inputManager.PowerBar().UpdateShotPowerBySwipe(length * fullPowerLength /
                                                   FullPowerSwipeLength(gesture.end - gesture.start));
}

float SwipeControlScheme::FullPowerSwipeLength(Vec2 direction) const {
    const Camera* camera = Camera::Main(World::Get());
    if (!camera || !calibrationGoal) return fullPowerLength;
    const Vec2 ball = camera->WorldToScreen(orderHandler.ball->Position());
    const SwipeAim aim(*camera, ball, ball + direction);
    const auto crossbarPoint =
        aim.ScreenSpaceIntersect(true, calibrationGoal->GetCorner(2), calibrationGoal->GetCorner(3));
    return crossbarPoint
               ? GestureRecognizer::ViewportDistance(ball, *crossbarPoint, World::Get().GetService<Screen>().size)
               : fullPowerLength;
}

bool SwipeControlScheme::IsOpposingSetPiece() { return SetPiece::Current() && !SetPiece::Current().isForHumanTeam; }

bool SwipeControlScheme::CanChase() const {
    const ControlLayout& layout = inputManager.Layout();
    const bool isOffered = IsOpposingSetPiece() || (layout.shoot && layout.move) || layout.forceSwipeFocus;
    const SetPiece::Kind piece = SetPiece::Current().kind;
    const bool isAtGoal = piece == SetPiece::Penalty || piece == SetPiece::FreeKick;
    return isOffered && !isAtGoal && !orderHandler.HasBallOrSetPiece() && orderHandler.IsControllingFieldPlayer() &&
           GameBase::Instance();
}

/// Makes the footballer chase the ball, or the opponent who has it, while a finger rests on the pitch.
void SwipeControlScheme::UpdateChase() {
    constexpr float kMinRestTime = 0.15f;
    const bool isResting = isChasing || (!gestureRecognizer.CurrentGesture().isSwipe &&
                                         gestureRecognizer.CurrentGesture().duration > kMinRestTime);
    if (!isResting || !CanChase()) return;
    const bool isTap = gestureRecognizer.CurrentGesture().duration <= kMaxTapTime;
    isChasing |= (!IsOpposingSetPiece() && orderHandler.ChaseBall()) ||
                 (!isTap && !orderHandler.ball->IsHumanTeamInPossession());
}

void SwipeControlScheme::UpdateTrail() {
    const Gesture& gesture = gestureRecognizer.CurrentGesture();
    if (!trail || !gesture.isSwipe || isChasing) return;
    const bool isGoalKick = SetPiece::Current().KindForHumanTeam() == SetPiece::GoalKick;
    if (!trail->IsFollowingFinger() && ShouldShowTrail()) trail->Begin(gesture.swipeStart, isGoalKick);
    if (trail->IsFollowingFinger()) trail->ExtendTo(gesture.end, inputManager.PowerBar().ShotPower());
}

/// True if the current swipe could become a shot, either now or when the ball arrives.
bool SwipeControlScheme::ShouldShowTrail() const {
    const bool isGoalKick = SetPiece::Current().kind == SetPiece::GoalKick;
    if (IsKickedToPoint() || (isGoalKick && !GameBase::Settings().canSwipeGoalKicks) ||
        !inputManager.CanPressShootButton())
        return false;
    const bool isOpenPlay = !MatchRules::IsStopped() && !SetPiece::Current();
    const BallController& ball = *orderHandler.ball;
    return CanKick() || (!ball.HasOwner() && orderHandler.IsControllingFieldPlayer() && ball.IsMoving() && isOpenPlay);
}

// ---- Interpreting gestures ----

bool SwipeControlScheme::IsDirectionAllowed(const Gesture& gesture) const {
    const Vec2 movement = gesture.end - gesture.start;
    switch (allowedDirection) {
        case SwipeClampType::RightLeft:
            return movement.x <= 0;
        case SwipeClampType::LeftRight:
            return movement.x >= 0;
        case SwipeClampType::UpDown:
            return movement.y <= 0;
        case SwipeClampType::DownUp:
            return movement.y >= 0;
        case SwipeClampType::None:
            break;
    }
    return true;
}

GestureSituation SwipeControlScheme::CurrentSituation() const {
    const ControlLayout& layout = inputManager.Layout();
    const BallController& ball = *orderHandler.ball;
    const AbstractController& controller = *orderHandler.controller;
    const bool isSlideOffered = layout.forceSwipeSlide || (layout.special && layout.trick);
    // In some levels, footballers stand still and therefore never chase a pass.
    const bool canReceiveStanding = controller.LockedMovement() && inputManager.CanPressPassButton();
    return {.setPiece = SetPiece::Current().KindForHumanTeam(),
            .isFacingPenalty = inputManager.IsFacingPenalty(),
            .canDive = layout.jumpLeft && layout.jumpRight && orderHandler.IsControllingGoalkeeper(),
            .canPressPass = inputManager.CanPressPassButton(),
            .canPressShoot = inputManager.CanPressShootButton(),
            .canShoot = controller.CanShoot(),
            .canSlide = isSlideOffered && orderHandler.IsControllingFieldPlayer() && !controller.IsSlideFull(),
            .hasBall = orderHandler.HasBallOrSetPiece(),
            .isAwaitingPass = !ball.HasOwner() && (controller.IsLockedOnBall() || canReceiveStanding) &&
                              !ball.CanBeFocused() && !HasBallPassed(orderHandler),
            .canPlayFirstTimeShot = inputManager.CanPressShootButton() && orderHandler.IsAwaitingBall(),
            .canSwipeGoalKick = GameBase::Settings().canSwipeGoalKicks};
}

/// True if a tap isn't close to any teammate.
bool SwipeControlScheme::IsAwayFromTeammates(const Gesture& tap) const {
    constexpr float kMaxDistance = 10;
    const auto point = TappedPoint(tap);
    const SoccerPlayer* passer = orderHandler.ControlledPlayer();
    const SoccerPlayer* teammate = point ? passer->ParentTeam()->GetClosestPlayer(*point, passer) : nullptr;
    return !teammate || glm::distance(Flat(teammate->Position()), Flat(*point)) > kMaxDistance;
}

/// True if a gesture was meant to win the ball, not to kick it, because the player couldn't yet have noticed that their
/// team had won the ball.
bool SwipeControlScheme::WasMeantToWinBall(const Gesture& gesture) const {
    constexpr float kMaxQuickTapTime = 0.2f;
    const double touchTime = TouchTime(gesture);
    if (gesture.isSwipe || gesture.duration <= kMaxQuickTapTime)
        return touchTime - lastTimeOpponentsHadBall < kMinReactionTime;
    return !hadPossessionAtStart || touchTime - lastTimeOpponentsHadBall < kMaxReactionTime ||
           (touchTime - lastTimeWithoutBall < kMaxReactionTime && IsAwayFromTeammates(gesture));
}

/// True if the controlled footballer has won or lost the ball during a gesture, or so shortly before it that the player
/// couldn't have noticed. Always false for the taker of a set piece.
bool SwipeControlScheme::IsOutdated(const Gesture& gesture) const {
    if (orderHandler.IsTakingSetPiece()) return false;
    if (orderHandler.HasBallOrSetPiece()) return WasMeantToWinBall(gesture);
    return !orderHandler.ball->IsHumanTeamInPossession() && TouchTime(gesture) - lastTimeWithBall < kMinReactionTime;
}

void SwipeControlScheme::FinishGesture(const Gesture& gesture) {
    static constexpr std::pair<GestureAction, GestureHandler> kHandlers[] = {
        {GestureAction::Dive, &SwipeControlScheme::Dive},
        {GestureAction::ThrowIn, &SwipeControlScheme::TakeSetPiece},
        {GestureAction::Corner, &SwipeControlScheme::TakeSetPiece},
        {GestureAction::GoalKickPass, &SwipeControlScheme::TakeSetPiece},
        {GestureAction::GoalKick, &SwipeControlScheme::SwipeGoalKick},
        {GestureAction::Penalty, &SwipeControlScheme::Shoot},
        {GestureAction::Pass, &SwipeControlScheme::Pass},
        {GestureAction::FirstTimePass, &SwipeControlScheme::PassFirstTime},
        {GestureAction::SwitchPlayer, &SwipeControlScheme::SwitchPlayer},
        {GestureAction::Shot, &SwipeControlScheme::Shoot},
        {GestureAction::FirstTimeShot, &SwipeControlScheme::ShootFirstTime},
        {GestureAction::Slide, &SwipeControlScheme::Slide},
    };
    if (trail) trail->End();
    if (std::exchange(isChasing, false) || IsOutdated(gesture)) return;
    inputManager.PowerBar().EndCharging();
    const GestureAction order = !gesture.isSwipe              ? ActionForTap(CurrentSituation())
                                : IsDirectionAllowed(gesture) ? ActionForSwipe(CurrentSituation())
                                                              : GestureAction::None;
    GestureFinished.Raise(gesture, order);
    for (const auto& [meaning, handler] : kHandlers) {
        if (meaning == order) (this->*handler)(gesture);
    }
}

/// The point on the pitch that a tap refers to, or empty if there is none. If the tap is on or close to a teammate,
/// this is his position. The distance is measured to his shins, because players tend to tap too low. In levels without
/// opponents, the same applies to the carrier, so that OrderHandler can ignore taps on him.
std::optional<Vec3> SwipeControlScheme::TappedPoint(const Gesture& tap) const {
    constexpr float kMaxDistance = 4;
    constexpr Vec3 kShinHeight{0, 1, 0};
    std::optional<Vec3> point = RaycastFromScreen(tap.end, GrassLayer());
    const Camera* camera = Camera::Main(World::Get());
    const SoccerPlayer* self = orderHandler.ControlledPlayer();
    if (!camera || !self || !self->ParentTeam()) return point;
    const bool canTapSelf = orderHandler.controller->IsLockedOnBall() || !orderHandler.HasOpponents();
    const Ray ray = camera->ScreenToRay(tap.end);
    const Vec3 groundDirection = Flat(ray.direction);
    float nearest = kMaxDistance;
    for (const SoccerPlayer* teammate : self->ParentTeam()->Players()) {
        if (!teammate || (teammate == self && !canTapSelf)) continue;
        const float rayDistance =
            glm::dot(teammate->Position() - ray.origin, groundDirection) / glm::dot(groundDirection, groundDirection);
        const Vec3 rayPoint = ray.At(rayDistance);
        const float distance = glm::distance(rayPoint, Flat(teammate->Position()) + kShinHeight);
        if (rayDistance <= 0 || distance >= nearest) continue;
        nearest = distance;
        point = Flat(rayPoint);
    }
    return point;
}

// ---- Set pieces ----

/// Makes the goalkeeper dive to the side on which the gesture ended.
void SwipeControlScheme::Dive(const Gesture& gesture) {
    const auto point = RaycastFromScreen(gesture.end, GoalWallLayer());
    if (!point) return;
    const Object& keeper = orderHandler.controller->GetObject();
    orderHandler.Dive(FootballMath::SignedAngle(Flat(keeper.Forward()), Flat(*point - keeper.Position())) >= 0);
}

/// Takes a throw-in, corner or goal kick to the point where the gesture ended. Ignores swipes that start in the stick's
/// area, because the player is only moving their thumb back to the stick.
void SwipeControlScheme::TakeSetPiece(const Gesture& gesture) {
    const JoystickEventHandler* stick = inputManager.Joystick();
    if (gesture.isSwipe && stick && stick->CanGrabStickAt(gesture.start)) return;
    const auto point = TappedPoint(gesture);
    if (point) orderHandler.Shoot({.power = Clamp01(gesture.normalizedLength), .point = point});
}

/// Takes a goal kick towards the end of the swipe. The longer the swipe, the higher the kick.
void SwipeControlScheme::SwipeGoalKick(const Gesture& gesture) {
    const auto point = RaycastFromScreen(gesture.end, GrassLayer() | GoalWallLayer());
    const GameBase* game = GameBase::Instance();
    if (!point || !game || !game->penaltyArrow) return;
    const Object& arrow = game->penaltyArrow->GetObject();
    const Vec3 localDirection = Normalized(arrow.PointToLocal(*point));
    const float distanceFactor = std::clamp(glm::distance(arrow.Position(), *point) / 100, 1.0f, 2.0f);
    const float elevation = (Clamp01(gesture.normalizedLength) + 1) * localDirection.y * distanceFactor;
    TurnArrow(*point, Degrees(std::atan2(elevation, std::abs(localDirection.x))));
    Shoot(gesture);
}

// ---- Open play ----

void SwipeControlScheme::Pass(const Gesture& gesture) {
    const auto point = TappedPoint(gesture);
    if (point && IsPassTarget(*point)) orderHandler.Pass({.point = point});
}

void SwipeControlScheme::PassFirstTime(const Gesture& gesture) {
    constexpr float kFullPowerDistance = 70, kMaxPower = 0.8f;
    const auto point = TappedPoint(gesture);
    if (!point) return;
    orderHandler.Pass(
        {point, std::min(glm::distance(orderHandler.ball->Position(), *point) / kFullPowerDistance, kMaxPower)});
}

/// Switches control to another footballer. In levels without passes, a tap makes the footballer chase the ball instead.
void SwipeControlScheme::SwitchPlayer(const Gesture& gesture) {
    if (!inputManager.Layout().pass && CanChase()) return void(orderHandler.ChaseBall());
    if (const auto point = TappedPoint(gesture)) orderHandler.SwitchPlayer(point);
}

void SwipeControlScheme::Shoot(const Gesture& gesture) {
    const float power = isChargingPower ? inputManager.PowerBar().ShotPower() : SwipePower(gesture);
    orderHandler.Shoot({.power = OrderHandler::ActualShotPower(power), .swipe = gesture});
}

void SwipeControlScheme::ShootFirstTime(const Gesture& gesture) {
    orderHandler.Shoot({.power = OrderHandler::ActualShotPower(SwipePower(gesture)), .swipe = gesture});
}

/// The power of a swipe, based on its length. Used if the power bar wasn't shown, because the footballer couldn't shoot
/// yet when the swipe started.
float SwipeControlScheme::SwipePower(const Gesture& gesture) const {
    return Clamp01(
        GestureRecognizer::ViewportDistance(gesture.swipeStart, gesture.end, World::Get().GetService<Screen>().size) /
        fullPowerLength);
}

void SwipeControlScheme::Slide(const Gesture& gesture) {
    const Vec2 direction = gesture.end - gesture.swipeStart;
    orderHandler.Slide(Vec3(direction.x, 0, direction.y));
}

}  // namespace Corvane::KeldarFootball
