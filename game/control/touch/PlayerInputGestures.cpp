// What taps and swipes do, for those who chose them.

#include "engine/device/Input.h"
#include "engine/physics/Physics.h"
#include "game/control/touch/PlayerInputManager.h"
#include "game/control/widgets/PowerBooster.h"
#include "game/control/widgets/SwipeTrail.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/contracts/GameBase.h"
#include "game/pitch/contracts/PitchLayers.h"
#include "game/pitch/flight/FootballMath.h"
#include "game/pitch/footballer/SoccerPlayer.h"
#include "game/pitch/marks/PenaltyArrow.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr float kNearMate = 5;  // from a tap to the footballer that it means

uint32_t Grass() { return Layers::Mask({PitchLayers::Ground}); }
uint32_t GoalWalls() { return Layers::Mask({PitchLayers::GoalWall}); }

/// Where a pass or a corner may be asked for.
bool IsInTapBox(Vec3 point) { return std::abs(point.x) < 100 && std::abs(point.z) < 65; }

/// So do throw-ins and corners; a swipe means nothing there.
bool GoesToTappedPoint() {
    const SetPiece::Kind piece = SetPiece::Current().kind;
    return piece == SetPiece::ThrowIn || piece == SetPiece::Corner;
}

/// The yaw of a point as the arrow of a set piece counts it.
float ArrowYaw(Vec3 direction) { return Degrees(std::atan2(-direction.z, direction.x)); }

void AimArrowAt(Vec3 target) {
    constexpr float kElevation = 25;
    MatchRules& match = *MatchRules::Instance();
    if (!match.penaltyArrow) return;
    match.SetShootingArrow(ArrowYaw(match.penaltyArrow->GetObject().PointToLocal(target)), kElevation, false);
}

}  // namespace

// ---- The frame ----

void PlayerInputManager::TapInput() {
    constexpr float kMaxTimeTouchHold = 1;
    if (IsTapInputBlocked()) return AbandonGesture();
    const bool wasSwipe = gestures.Current().isSwipe;
    const bool endsNow = isFocusingBall ? HasBall() : gestures.Current().seconds > kMaxTimeTouchHold;
    gestures.measuresByHeight = SetPiece::Current().Ours() == SetPiece::GoalKick;
    const LevelRules* level = LevelRules::Instance();
    switch (gestures.Scan(GetWorld().Use<Input>().Touches(), endsNow)) {
        case TouchState::Begin:
            if (std::exchange(blockInput, false) || (level && level->waitForTap)) gestures.Take();
            break;
        case TouchState::Drag:
            FollowTouch(wasSwipe);
            FocusByTouch();
            UpdateTrail();
            break;
        case TouchState::End:
            FinishGesture(gestures.Take());
            break;
        case TouchState::Cancelled:
            gestures.Take();
            isFocusingBall = false;
            if (swipeTrail) swipeTrail->End();
            HideBooster();
            break;
        case TouchState::Unknown:
            break;
    }
}

bool PlayerInputManager::IsTapInputBlocked() const {
    const MatchRules* match = MatchRules::Instance();
    const LevelRules* level = LevelRules::Instance();
    const bool isPaused = (match && match->IsPaused()) || (level && level->IsPaused());
    return !inputEnabled || !GameIsPlaying() || !currentController || !ball || isPaused;
}

void PlayerInputManager::AbandonGesture() {
    gestures.Abandon();
    blockInput = isFocusingBall = false;
    if (swipeTrail) swipeTrail->End();
    HideBooster();
}

void PlayerInputManager::ResetBlockInput() {
    if (std::exchange(blockInput, false) && joystick) joystick->DoOnPointerUp(true);
}

void PlayerInputManager::SwipeTrailForceHide() {
    if (swipeTrail) swipeTrail->ForceHide();
}

bool PlayerInputManager::IsPointerOverGameObject() {
    const Pointers& pointers = World::Get().Use<Pointers>();
    return std::ranges::any_of(pointers.Touches(), [&](const Touch& touch) {
        return touch.phase == TouchPhase::Began && pointers.BeganOverControl(touch.finger);
    });
}

// ---- While the finger is down ----

/// A swipe fills the power bar by its length, from where it became one.
void PlayerInputManager::FollowTouch(bool wasSwipe) {
    const Gesture& gesture = gestures.Current();
    const bool canShoot = CanPressShootButton() && HasBall() && currentController->CanShoot();
    if (!wasSwipe) {
        shoot.canStart = gesture.isSwipe && canShoot && !queuedShot && !GoesToTappedPoint();
        if (shoot.canStart) ResetBooster();
    } else if (shoot.canStart && canShoot && powerBooster) {
        powerBooster->UpdateShotPowerBySwipe(
            GestureScanner::ViewportDistance(gesture.swipeStart, gesture.end, GetWorld().Use<Screen>().size));
    }
}

/// A finger that rests chases the ball, or whoever has it.
void PlayerInputManager::FocusByTouch() {
    constexpr float kTapTimeout = 0.15f;
    const bool canFocusBall = (layout.shoot && layout.move) || layout.forceSwipeFocus;
    const bool rests = isFocusingBall || (!gestures.Current().isSwipe && gestures.Current().seconds > kTapTimeout);
    const SetPiece::Kind piece = SetPiece::Current().kind;
    const bool isAtGoal = piece == SetPiece::Penalty || piece == SetPiece::FreeKick;
    if (HasBall() || !canFocusBall || !rests || !SteersFieldPlayer() || isAtGoal || !GameBase::Instance()) return;
    isFocusingBall |= Defend();
}

void PlayerInputManager::UpdateTrail() {
    const Gesture& gesture = gestures.Current();
    if (!swipeTrail || !gesture.isSwipe || isFocusingBall) return;
    const bool isGoalKick = SetPiece::Current().Ours() == SetPiece::GoalKick;
    if (!swipeTrail->IsTrailing() && MayTrail()) swipeTrail->Begin(gesture.swipeStart, isGoalKick);
    if (swipeTrail->IsTrailing()) swipeTrail->Follow(gesture.end, BoosterPower(0));
}

/// A level asks for a point.
bool PlayerInputManager::CanSwipeGoalKick() { return !LevelRules::Instance(); }

/// The swipe is going to be a shot, now or when the ball comes.
bool PlayerInputManager::MayTrail() const {
    const bool isGoalKick = SetPiece::Current().kind == SetPiece::GoalKick;
    if (GoesToTappedPoint() || (isGoalKick && !CanSwipeGoalKick()) || !CanPressShootButton()) return false;
    return HasBall() || (!ball->HasOwner() && SteersFieldPlayer() && ball->IsMoving() && IsOpenPlay());
}

// ---- What it means ----

bool PlayerInputManager::FitsClamp(const Gesture& gesture) const {
    const Vec2 way = gesture.end - gesture.start;
    switch (swipeClampType) {
        case SwipeClampType::RightLeft:
            return way.x <= 0;
        case SwipeClampType::LeftRight:
            return way.x >= 0;
        case SwipeClampType::UpDown:
            return way.y <= 0;
        case SwipeClampType::DownUp:
            return way.y >= 0;
        case SwipeClampType::None:
            break;
    }
    return true;
}

GestureSituation PlayerInputManager::Situation() const {
    const bool isFree = !ball->HasOwner();
    const bool canSwipeSlide = layout.forceSwipeSlide || (layout.swipeSlide && layout.special);
    return {.setPiece = SetPiece::Current().Ours(),
            .facesPenalty = FacesPenalty(),
            .canDive = layout.jumpLeft && layout.jumpRight && SteersGoalkeeper(),
            .canPressPass = CanPressPassButton(),
            .canPressShoot = CanPressShootButton(),
            .canShoot = currentController->CanShoot(),
            .canSlide = canSwipeSlide && SteersFieldPlayer() && currentController->CanTackle() &&
                        !currentController->IsSlideFull(),
            .hasBall = HasBall(),
            .passIsComing = isFree && currentController->IsLockedOnBall() && !ball->CanBeFocused(),
            .canPlayFirstTimePass = !firstTimePass && ball->Movement()->CanBeOneTouch(),
            .canPlayFirstTimeShot = CanRequestFirstTimeShot(),
            .canSwipeGoalKick = CanSwipeGoalKick()};
}

void PlayerInputManager::FinishGesture(const Gesture& gesture) {
    using M = PlayerInputManager;
    struct Deed {
        GestureOrder order;
        void (PlayerInputManager::*perform)(const Gesture&);
    };
    static constexpr Deed kDeeds[] = {
        {GestureOrder::Dive, &M::DiveByTap},
        {GestureOrder::ThrowIn, &M::ThrowByTap},
        {GestureOrder::Corner, &M::CornerByTap},
        {GestureOrder::GoalKickPass, &M::GoalKickByTap},
        {GestureOrder::GoalKick, &M::GoalKickBySwipe},
        {GestureOrder::Penalty, &M::PenaltyBySwipe},
        {GestureOrder::Pass, &M::PassByTap},
        {GestureOrder::FirstTimePass, &M::FirstTimePassByTap},
        {GestureOrder::Switch, &M::SwitchByTap},
        {GestureOrder::Shot, &M::ShootBySwipe},
        {GestureOrder::FirstTimeShot, &M::FirstTimeShotBySwipe},
        {GestureOrder::Slide, &M::SlideBySwipe},
    };
    if (swipeTrail) swipeTrail->End();
    if (std::exchange(isFocusingBall, false)) return focusSwitchTimer.reset();
    HideBooster();
    const GestureOrder order = !gesture.isSwipe     ? MeaningOfTap(Situation())
                               : FitsClamp(gesture) ? MeaningOfSwipe(Situation())
                                                    : GestureOrder::None;
    GestureDone.Raise(gesture, order);
    for (const Deed& deed : kDeeds) {
        if (deed.order == order) (this->*deed.perform)(gesture);
    }
}

std::optional<Vec3> PlayerInputManager::PointUnder(const Gesture& gesture, uint32_t layers, Hit* found) const {
    constexpr float kFar = 1000;
    const Camera* eye = Camera::Main(GetWorld());
    Hit hit;
    if (!eye) return {};
    const Ray sight = eye->ScreenToRay(gesture.end);
    if (!GetWorld().Use<Physics>().Raycast(sight, kFar, layers, hit, Triggers::Include)) return {};
    if (found) *found = hit;
    return hit.point;
}
std::optional<Vec3> PlayerInputManager::GrassUnder(const Gesture& gesture) const {
    return PointUnder(gesture, Grass());
}

/// Marks where a pass was asked for, until the ball changes hands.
void PlayerInputManager::AwaitPass(Vec3 point) {
    constexpr float kAboveGrass = 0.05f;
    if (tapPointer && !waitingForPass) {
        tapPointer->SetActive(true);
        tapPointer->SetPosition({point.x, kAboveGrass, point.z});
    }
    waitingForPass = true;
}

// ---- Set pieces ----

/// Beside the keeper, on the side where he shall dive.
void PlayerInputManager::DiveByTap(const Gesture& gesture) {
    const auto point = PointUnder(gesture, GoalWalls());
    if (!point) return;
    const Object& keeper = currentController->GetObject();
    const float angle = FootballMath::SignedAngle(Flat(keeper.Forward()), Flat(*point - keeper.Position()));
    if (angle < 0) {
        JumpRightButtonClick();
    } else {
        JumpLeftButtonClick();
    }
}

/// To the team-mate that was tapped, or to the point as far as a throw goes.
void PlayerInputManager::ThrowByTap(const Gesture& gesture) {
    constexpr float kFarthest = 67, kNearest = Core::ThrowinFieldMaxZ - Core::ThrowinMaxAllowedZ;
    const auto point = GrassUnder(gesture);
    auto* thrower = dynamic_cast<SoccerPlayer*>(ball->Owner());
    if (!point || !thrower || !thrower->ParentTeam()) return;
    if (std::abs(point->x) > 100 || std::abs(point->z) > Core::ThrowinFieldMaxZ) return;
    const Vec3 from = Flat(thrower->Position()), way = Flat(*point) - from;
    const float distance = glm::length(way);
    SoccerPlayer* mate = thrower->ParentTeam()->GetClosestPlayer(*point, thrower);
    const bool isForMate =
        mate && distance < kFarthest && glm::distance(Flat(mate->Position()), Flat(*point)) < kNearMate;
    if (!isForMate && distance < kNearest) return;
    AwaitPass(*point);
    AimArrowAt(isForMate ? mate->Position() : *point);
    if (isForMate) {
        mate->SetIsPasee();
        thrower->ThrowBall(mate);
    } else {
        thrower->ThrowBall(from + Normalized(way) * std::min(distance, kFarthest));
    }
}

void PlayerInputManager::CornerByTap(const Gesture& gesture) {
    constexpr float kNearest = 20, kFarthest = 120;
    const auto point = GrassUnder(gesture);
    auto* taker = dynamic_cast<SoccerPlayer*>(ball->Owner());
    if (!point || !taker || !IsInTapBox(*point)) return;
    const float distance = glm::distance(Flat(*point), Flat(taker->Position()));
    if (distance < kNearest || distance > kFarthest) return;
    AwaitPass(*point);
    taker->SwipeShootBall({point->x, taker->Position().y, point->z}, 0, 0);
}

void PlayerInputManager::GoalKickByTap(const Gesture& gesture) {
    constexpr float kFarthest = 80, kFarthestX = 85, kLevelShare = 0.65f;
    const auto point = GrassUnder(gesture);
    if (!point || std::abs(point->x) >= kFarthestX) return;
    const Vec3 from = Flat(Pawn()->Position()), way = Flat(*point) - from;
    const float distance = std::min(glm::length(way), kFarthest) * (LevelRules::Instance() ? kLevelShare : 1);
    const Vec3 target = from + Normalized(way) * distance;
    Pawn()->SetShotPower(Clamp01(gesture.travel));
    Pawn()->BrankarKickinShootBall(true, {target.x, currentController->DefaultY(), target.z});
}

/// The arrow turns to where the swipe ended, steeper for a long one.
void PlayerInputManager::GoalKickBySwipe(const Gesture& gesture) {
    const auto point = PointUnder(gesture, Grass() | GoalWalls());
    if (!point) return;
    GameBase* game = GameBase::Instance();
    const PenaltyArrow* arrow = game ? game->penaltyArrow : nullptr;
    const Vec3 origin = arrow ? arrow->GetObject().Position() : ball->Position();
    const Vec3 way = Normalized(arrow ? arrow->GetObject().PointToLocal(*point) : *point - origin);
    const float far = std::clamp(glm::distance(origin, *point) / 100, 1.0f, 2.0f);
    const float rise = (Clamp01(gesture.travel) + 1) * way.y * far;
    const float elevation = Degrees(std::atan2(rise, std::abs(way.x)));
    if (game) game->SetShootingArrow(ArrowYaw(way), elevation, false);
    ShootBySwipe(gesture);
}

// ---- Open play ----

void PlayerInputManager::PassByTap(const Gesture& gesture) {
    constexpr int kWeakPassLevel = 5;
    constexpr float kWeakPass = 0.7407407f;
    const auto point = GrassUnder(gesture);
    if (!point || !IsInTapBox(*point)) return;
    const LevelRules* level = LevelRules::Instance();
    const float power = level && level->PratciseId() == kWeakPassLevel ? kWeakPass : 1;
    if (!currentController->CanStartPass()) {
        queuedPass = {*point, power};
        return;
    }
    Pawn()->SetShotPower(power);
    PassTo(*point, false);
}

void PlayerInputManager::FirstTimePassByTap(const Gesture& gesture) {
    constexpr float kFullPower = 70, kMostPower = 0.8f;
    const auto point = GrassUnder(gesture);
    if (point) firstTimePass = {*point, std::min(glm::distance(ball->Position(), *point) / kFullPower, kMostPower)};
}

void PlayerInputManager::SwitchByTap(const Gesture& gesture) {
    const auto point = GrassUnder(gesture);
    const Team* team = Pawn() ? Pawn()->ParentTeam() : nullptr;
    if (!point || !team) return;
    SoccerPlayer* mate = team->GetClosestPlayer(*point, nullptr, false, CanSwitchToPlayer);
    if (mate && glm::distance(Flat(mate->Position()), Flat(*point)) < kNearMate) {
        SwitchTo(*mate);
    } else {
        ChangePlayer(true);
    }
}

void PlayerInputManager::ShootBySwipe(const Gesture& gesture) { SwipeShoot(gesture, BoosterPower(0.75f)); }

void PlayerInputManager::FirstTimeShotBySwipe(const Gesture& gesture) {
    firstTimeShot = {GetWorld().clock.Time(), gesture};
}

/// At an opponent with the ball, else the way of the swipe.
void PlayerInputManager::SlideBySwipe(const Gesture& gesture) {
    const Vec2 way = gesture.end - gesture.swipeStart;
    const Vec3 from = Pawn()->Position();
    currentController->UpdateSprint(false);
    currentController->LookAt(CanTackle() ? Flat(ball->Position()) : from + Vec3(way.x, 0, way.y));
    Pawn()->TacklePlayer(true);
}

}  // namespace Corvane::KeldarFootball
