// Part of MatchBot: the actions that it performs with presses, taps and swipes.

#include "game/control/touch/PlayerInputManager.h"
#include "game/control/widgets/PowerBooster.h"
#include "game/debug/bots/MatchBot.h"
#include "game/debug/bots/TurnArrow.h"
#include "game/match/director/Game.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/footballer/SoccerPlayer.h"
#include "game/pitch/marks/PenaltyArrow.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr float kTouchTimeout = 0.1f;

/// How long a button must be held to reach a power between 0 and 1, in seconds.
constexpr float HoldTimeFor(float power) { return power / 1.5f; }

/// Whether the opponent with the ball has got past the controlled footballer, but a teammate can still stop him. The
/// bot should then switch control to that teammate.
bool IsBeaten(const PitchView& view, Vec3 theirGoal) {
    constexpr float kPast = 4, kBefore = 2, kNear = 25;
    const auto ahead = [&](const PitchView::Footballer& footballer) {
        return (footballer.position.x - view.ballPosition.x) * glm::sign(theirGoal.x);
    };
    if (view.possession != PitchView::Possession::Opponent || !view.controlledFootballer ||
        ahead(*view.controlledFootballer) < kPast)
        return false;
    return std::ranges::any_of(view.footballers, [&](const PitchView::Footballer& teammate) {
        return teammate.isTeammate && !teammate.isGoalkeeper && ahead(teammate) < -kBefore &&
               glm::distance(teammate.position, view.ballPosition) < kNear;
    });
}

}  // namespace

// ---- With the ball ----

/// Passes to a teammate. With buttons, the bot holds Pass longer for a longer pass. With swipe controls, it taps the
/// receiver.
Routine MatchBot::Pass(BotDecision decision) {
    constexpr float kNearest = 8, kFartherRange = 72, kTurnTime = 0.15f;
    const Vec3 to = decision.target;
    const PitchView view = vision.CurrentView();
    const float distance =
        view.controlledFootballer ? glm::distance(to, view.controlledFootballer->position) : kNearest;
    if (usesSwipes) {
        const auto receiver = std::ranges::find(view.footballers, decision.receiver, &PitchView::Footballer::id);
        const Vec3 position = receiver == view.footballers.end() ? to : receiver->position;
        if (touches.CanTouch(position)) stats.RecordPassRequest(decision.receiver);
        co_await touches.Tap(position, kTouchTimeout);
    } else {
        aimPoint = to;
        RunTo(view, to);
        co_await Seconds(kTurnTime);
        stats.RecordPassRequest(decision.receiver);
        co_await touches.Hold("Controls/Pass", HoldTimeFor(Clamp01((distance - kNearest) / kFartherRange)),
                              kTouchTimeout);
        aimPoint.reset();
    }
    co_await WaitUntilBallKicked();
}

/// Passes to a teammate in the box, and requests a shot before the ball arrives, so that the teammate shoots first
/// time.
Routine MatchBot::Cross(BotDecision decision) {
    constexpr float kReleaseTime = 0.1f, kCrossTime = 0.5f;  // in seconds
    constexpr float kPower = 0.6f;
    co_await Pass(decision);
    if (vision.CurrentView().possession != PitchView::Possession::Loose) co_return;
    if (usesSwipes) co_return co_await Shoot(OpenCorner(vision.CurrentView(), OpposingGoalPosition()));
    touches.PushStick(Vec2(0));
    co_await Seconds(kReleaseTime);
    aimPoint = OpenCorner(vision.CurrentView(), OpposingGoalPosition());
    RunTo(vision.CurrentView(), *aimPoint);
    stats.RecordActionRequest(BotStats::Shot);
    co_await touches.Hold("Controls/Shoot", HoldTimeFor(kPower), kTouchTimeout);
    co_await Seconds(kCrossTime);
    aimPoint.reset();
}

/// Waits until the bot sees that the ball has been kicked, or until a timeout. Otherwise, the bot's next touch could
/// make the receiver pass the ball on.
Routine MatchBot::WaitUntilBallKicked() {
    constexpr float kWindUp = 0.6f;
    const double deadline = GetWorld().clock.Time() + profile.perceptionDelay + kWindUp;
    co_await Seconds(profile.perceptionDelay);
    co_await Until([this, deadline] {
        return vision.CurrentView().possession != PitchView::Possession::Self || GetWorld().clock.Time() > deadline;
    });
}

/// Shoots at a corner of the goal. With buttons, the bot keeps aiming while the power bar fills, because the footballer
/// is still turning.
Routine MatchBot::Shoot(Vec3 goalCorner) {
    stats.RecordActionRequest(BotStats::Shot);
    constexpr float kPower = 0.65f, kSwipeLength = 30, kHalfHeight = 2.7f, kSwipeTime = 0.2f;
    const PitchView view = vision.CurrentView();
    if (usesSwipes) {
        const Vec3 direction = Normalized(goalCorner + kUp * kHalfHeight - view.ballPosition);
        co_await touches.Swipe(view.ballPosition, view.ballPosition + direction * kSwipeLength, kSwipeTime,
                               kTouchTimeout);
    } else {
        aimPoint = goalCorner;
        RunTo(view, goalCorner);
        co_await touches.Hold("Controls/Shoot", HoldTimeFor(kPower), kTouchTimeout);
        aimPoint.reset();
    }
    co_await Seconds(profile.perceptionDelay);
}

Routine MatchBot::Sprint() {
    constexpr float kShortest = 0.6f, kLongest = 4;
    const double earliestEnd = GetWorld().clock.Time() + kShortest;
    const auto isOver = [this, earliestEnd] {
        const PitchView view = vision.CurrentView();
        return GetWorld().clock.Time() > earliestEnd &&
               (profile.choosesBestAction || view.possession != PitchView::Possession::Self || !IsFarFromGoal(view));
    };
    co_await touches.HoldUntil(usesSwipes ? "Controls/SwipeSpecial" : "Controls/Special", isOver, kLongest,
                               kTouchTimeout);
}

/// Performs a trick. The bot aims straight ahead first, because a trick can't start during a turn.
Routine MatchBot::DoTrick() {
    constexpr float kTurnTime = 0.15f, kFar = 40;
    stats.RecordActionRequest(BotStats::Trick);
    const PitchView view = vision.CurrentView();
    if (!view.controlledFootballer) co_return;
    aimPoint = view.controlledFootballer->position + view.controlledFootballer->facingDirection * kFar;
    RunTo(view, *aimPoint);
    co_await Seconds(kTurnTime);
    co_await touches.Tap(usesSwipes ? "Controls/SwipeSpecial" : "Controls/Special", kTouchTimeout);
    aimPoint.reset();
    co_await Seconds(profile.perceptionDelay);
}

// ---- Without the ball ----

Routine MatchBot::ChaseBall() {
    constexpr float kLongest = 8;
    constexpr Vec2 kEmptyPoint{300, 100};              // any point on the screen without controls
    const float shortest = usesSwipes ? 0.25f : 0.1f;  // in seconds; a shorter touch would count as a tap
    const SimulatedTouches::TouchTarget place =
        usesSwipes ? SimulatedTouches::TouchTarget(kEmptyPoint) : SimulatedTouches::TouchTarget("Controls/Shoot");
    if (!profile.holdsChaseButton) co_return co_await touches.Hold(place, shortest, kTouchTimeout);
    const double earliestEnd = GetWorld().clock.Time() + shortest;
    const auto isOver = [this, earliestEnd] {
        const PitchView view = vision.CurrentView();
        const bool isOurs =
            view.possession == PitchView::Possession::Self || view.possession == PitchView::Possession::Teammate;
        if (!game->IsPlaying()) return true;
        if (GetWorld().clock.Time() < earliestEnd) return false;
        return isOurs || IsBeaten(view, OpposingGoalPosition()) || ShouldSlide(view);
    };
    co_await touches.HoldUntil(place, isOver, kLongest, kTouchTimeout);
    if (game->IsPlaying() && ShouldSlide(vision.CurrentView())) co_await Slide();
}

/// True if the bot should try a slide tackle. Only bots whose profile prefers tricks and slides (`prefersTricks`) do
/// this, when they are close to the opponent with the ball.
bool MatchBot::ShouldSlide(const PitchView& view) const {
    constexpr float kNearest = 1.5f, kFarthest = 4;
    if (!profile.prefersTricks || view.possession != PitchView::Possession::Opponent || !view.controlledFootballer)
        return false;
    const float distance = glm::distance(view.controlledFootballer->position, view.ballPosition);
    return distance > kNearest && distance < kFarthest && GetWorld().clock.Time() > nextSlideTime;
}

Routine MatchBot::Slide() {
    constexpr float kSlideCooldown = 3, kSwipeTime = 0.12f, kSwipeLength = 20;
    stats.RecordActionRequest(BotStats::Slide);
    nextSlideTime = GetWorld().clock.Time() + kSlideCooldown;
    const PitchView view = vision.CurrentView();
    if (!usesSwipes) {
        co_await touches.Tap("Controls/Special", kTouchTimeout);
    } else if (view.controlledFootballer) {
        const Vec3 from = view.controlledFootballer->position;
        co_await touches.Swipe(from, from + Normalized(view.ballPosition - from) * kSwipeLength, kSwipeTime,
                               kTouchTimeout);
    }
    co_await Seconds(profile.perceptionDelay);
}

/// Switches control to a footballer closer to the ball, by pressing the button or tapping near the ball.
Routine MatchBot::SwitchPlayer() {
    const SimulatedTouches::TouchTarget place = usesSwipes
                                                    ? SimulatedTouches::TouchTarget(vision.CurrentView().ballPosition)
                                                    : SimulatedTouches::TouchTarget("Controls/Pass");
    co_await touches.Tap(place, kTouchTimeout);
    co_await Seconds(profile.perceptionDelay);
}

// ---- Set pieces ----

/// Takes a corner kick with buttons. Turns the arrow towards a teammate in the box, and holds Shoot until the landing
/// marker reaches him.
Routine MatchBot::TakeCorner() {
    constexpr float kFarthest = 35, kWidest = 22, kLongest = 0.7f;
    const Object& arrow = game->penaltyArrow->GetObject();
    Vec3 receiver = OpposingGoalPosition() * 0.85f;
    int seen = 0;
    for (const PitchView::Footballer& footballer : vision.CurrentView().footballers) {
        const Vec3 offset = arrow.PointToLocal(footballer.position);
        const bool isOffered = footballer.isTeammate && !footballer.isGoalkeeper &&
                               glm::distance(footballer.position, OpposingGoalPosition()) < kFarthest &&
                               std::abs(Degrees(std::atan2(-offset.z, offset.x))) < kWidest;
        if (isOffered && GetWorld().random.Range(0, ++seen) == 0) receiver = footballer.position;
    }
    const Vec3 offset = arrow.PointToLocal(receiver), from = Flat(arrow.Position());
    co_await TurnArrow(touches, {Degrees(std::atan2(-offset.z, offset.x)), game->ShootingAngle().y});
    const auto isThere = [receiver, from] {
        const float power = PlayerInputManager::Instance()->PowerBar().ShotPower();
        return glm::distance(SoccerPlayer::CornerLandingPoint(power), from) >= glm::distance(Flat(receiver), from);
    };
    co_await touches.HoldUntil("Controls/Shoot", isThere, kLongest, 1);
    co_await Seconds(1);
}

Routine MatchBot::TakeSetPiece() {
    if (auto trick = profile.usesKnownExploits ? ExploitSetPiece() : std::nullopt) co_return co_await std::move(*trick);
    if (!usesSwipes && game->setPiece.kind == SetPiece::Corner) co_return co_await TakeCorner();
    if (!usesSwipes) co_return co_await TakeKick(touches, game->ShootingAngle() + Vec2(5, 0));
    const PitchView view = vision.CurrentView();
    const auto pass = view.controlledFootballer ? BestPass(view, OpposingGoalPosition()) : std::nullopt;
    co_await touches.Tap(pass ? pass->target : Vec3(0), 1);
    co_await Seconds(1);
}

Routine MatchBot::TakePenalty() {
    constexpr float kSwipeTime = 0.25f;
    Random& random = GetWorld().random;
    const float side = random.Range(0, 2) == 0 ? -1.0f : 1.0f;
    const float aside = random.Range(0.5f, 1.0f), height = random.Range(0.0f, 1.0f);
    if (!usesSwipes) co_return co_await TakeKick(touches, {side * aside * 16, Lerp(10, 17, height)});
    const float goal = 100 * OutwardSign(game->setPiece.side);
    co_await touches.Swipe(BallController::Instance()->Position(), Vec3(goal, Lerp(1, 4, height), side * aside * 6),
                           kSwipeTime, 1);
    co_await Seconds(1);
}

/// Dives to a random side once the bot has seen the penalty taker start his run-up.
Routine MatchBot::Dive() {
    constexpr float kDiveOffset = 4;
    const bool isLeft = GetWorld().random.Range(0, 2) == 0;
    co_await AwaitRunUp(*game);
    co_await RealSeconds(profile.perceptionDelay);
    if (!usesSwipes) co_return co_await touches.Tap(isLeft ? "Controls/DiveLeft" : "Controls/DiveRight", 1);
    const Vec3 keeper = game->TeamA().Brankar()->Position();
    co_await touches.Tap(Vec3(keeper.x, kDiveOffset, isLeft ? kDiveOffset : -kDiveOffset), 1);
}

}  // namespace Corvane::KeldarFootball
