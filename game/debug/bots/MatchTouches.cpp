/*
 * Supplies the touches that take a simulated player through a match: it decides when a prompt
 * needs a tap, taps it away, aims and shoots, and waits for the taker of a penalty.
 */
#include "game/debug/bots/MatchTouches.h"

#include "game/debug/bots/TurnArrow.h"
#include "game/match/director/Game.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/footballer/SoccerPlayer.h"

namespace Corvane::KeldarFootball {

// Adds the real time of one frame per call, so it should be called once per frame. The time starts
// again whenever the match stops waiting, and after each true, so a prompt that stays is answered
// again after another 0.3 s.
bool TapPromptDetector::ShouldTap(const Game& game) {
    constexpr float kPromptDelay = 0.3f;
    const bool isShowing = MatchCrew::Any([](MatchCrew& crew) { return crew.IsShowing(); });
    const bool isWaiting = game.IsWaitingForTap() || game.gameState == GameState::MatchPreview;
    const bool isKeeperHolding = game.IsGoalkeeperHoldingBall() && !game.IsPenalty();
    waitTime = (isWaiting || game.IsInBreak()) && !isShowing && !isKeeperHolding
                   ? waitTime + game.GetWorld().clock.RealDeltaTime()
                   : 0;
    if (waitTime <= kPromptDelay) return false;
    waitTime = 0;
    return true;
}

Routine TapToContinue(SimulatedTouches& touches, const Game& game) {
    constexpr Vec2 kEmptyPoint{0, 120};  // a point on the screen without controls
    constexpr float kTimeout = 0.5f;
    if (game.IsInBreak()) return touches.Tap("Continue", kTimeout);
    return touches.Tap(kEmptyPoint, kTimeout);
}

Routine TakeKick(SimulatedTouches& touches, Vec2 aim) {
    constexpr float kHoldTime = 0.4f, kFlightTime = 1;
    co_await TurnArrow(touches, aim);
    co_await touches.Hold("Controls/Shoot", kHoldTime, 1);
    co_await Seconds(kFlightTime);
}

Routine AwaitRunUp(const GameBase& game) {
    // Ends at once if there is no penalty to face. Otherwise, it looks for a new owner of the ball
    // in each frame, until he is locked or the kick can no longer be taken.
    while (game.IsFacingPenalty() && game.setPiece.canBeTaken) {
        const auto* taker = dynamic_cast<const SoccerPlayer*>(BallController::Instance()->Owner());
        if (taker && taker->IsLocked()) break;
        co_await NextFrame();
    }
}

}  // namespace Corvane::KeldarFootball
