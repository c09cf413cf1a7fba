#include "game/debug/bots/MatchTouches.h"

#include "game/debug/bots/TurnArrow.h"
#include "game/match/director/Game.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/footballer/SoccerPlayer.h"

namespace Corvane::KeldarFootball {

bool TapWatch::IsDue(const Game& game) {
    constexpr float kPatience = 0.3f;
    const bool isShowing = MatchCrew::Any([](MatchCrew& crew) { return crew.IsShowing(); });
    const bool isWaiting = game.IsWaitingForTap() || game.gameState == GameState::MatchPreview;
    const bool isKeepers = game.IsGoalkeeperHolding() && !game.IsPenalty();
    waited =
        (isWaiting || game.IsInBreak()) && !isShowing && !isKeepers ? waited + game.GetWorld().clock.RealDelta() : 0;
    if (waited <= kPatience) return false;
    waited = 0;
    return true;
}

Routine TapToGoOn(SimulatedTouches& thumbs, const Game& game) {
    constexpr Vec2 kMiddle{0, 120};  // a point of the screen without controls
    constexpr float kAtOnce = 0.5f;
    if (game.IsInBreak()) return thumbs.Tap("Continue", kAtOnce);
    return thumbs.Tap(kMiddle, kAtOnce);
}

Routine TakeKick(SimulatedTouches& thumbs, Vec2 aim) {
    constexpr float kHold = 0.4f, kFlight = 1;
    co_await TurnArrow(thumbs, aim);
    co_await thumbs.Hold("Controls/Shoot", kHold, 1);
    co_await Seconds(kFlight);
}

Routine AwaitRunUp(const GameBase& game) {
    while (game.IsFacingPenalty() && game.setPiece.canBeTaken) {
        const auto* taker = dynamic_cast<const SoccerPlayer*>(BallController::Instance()->Owner());
        if (taker && taker->IsLocked()) break;
        co_await NextFrame();
    }
}

}  // namespace Corvane::KeldarFootball
