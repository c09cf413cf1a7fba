/*
 * Starts play at the centre spot in steps that its callers trigger. PlacePlayers sets up a new
 * period, ContinueAfterCameraFlight hands over the controls, and StartOnTap waits for the player
 * and then calls StartKickoff. The pass itself runs in a separate routine, PlayKickoff, so
 * StartOnTap ends without waiting for it. `lockedByKickoff` stays set from StartKickoff until that
 * routine has finished.
 */
#include "game/match/director/interruptions/KickOff.h"

#include "engine/device/Input.h"
#include "game/control/touch/PlayerInputManager.h"
#include "game/foundation/windows/PratciseBubble.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/TeamAIBase.h"
#include "game/pitch/footballer/SoccerPlayer.h"

namespace Corvane::KeldarFootball {

// The home team kicks off in the first half and in the first period of extra time, the away team
// otherwise. The answer depends on the clock, which must therefore be on the new period before
// PlacePlayers runs.
Team& KickOff::KickoffTeam() const {
    return stage.Clock().IsFirstHalf() || stage.Clock().IsFirstOverTime() ? stage.HomeTeam() : stage.AwayTeam();
}

void KickOff::PlacePlayers() {
    stage.SwitchState(GameState::Kickoff);
    for (Team* team : stage.Teams()) team->StartPlaying();
    stage.PlacePlayersForKickoff(KickoffTeam());
    stage.SwitchToFollowCamera(Core::CameraModeMatchKickoff);
    stage.SetMarkersVisible(false);  // until the camera's flight is over
    stage.NotifyPlayersPlaced(GameState::Kickoff);
}

Routine KickOff::ContinueAfterCameraFlight() {
    stage.SwitchState(GameState::Match);
    stage.ToggleGameUi(true);
    stage.Controls().LockJoystick(false);
    stage.Controls().SwitchByState();
    // The intro replaces the tap prompt only while the bubble's show counter is 0.
    const bool showsBubble = !stage.Config().introText.empty() && stage.Bubble().ShowCounter() == 0;
    if (showsBubble) {
        stage.Bubble().Show();
    } else {
        stage.SetTapPromptVisible(true);
    }
    BallOwner* owner = BallController::Instance()->Owner();
    // Keeps the current choice if the player's team has the ball and a footballer is already
    // controlled.
    if (owner && (!stage.IsInHumanTeam(owner) || !stage.controlledPlayer)) {
        stage.SwitchControlledPlayer(stage.TeamA().GetKickoffPlayer());
    }
    stage.SetMarkersVisible(true);
    stage.SwitchToFollowCamera(Core::CameraModeDefault);
    co_await StartOnTap();
}

/// Waits for a tap or key press, and then starts play. Arrow keys that were already held down are ignored.
Routine KickOff::StartOnTap() {
    stage.isWaitingForTap = true;
    // Starts as true so that a held key doesn't count. It must first be released, which stores
    // false, and only the next push is new.
    bool wasPushed = true;
    co_await Until([this, &wasPushed] {
        const Input& input = stage.GetWorld().GetService<Input>();
        const bool isPushed = input.Axis("Horizontal") != 0 || input.Axis("Vertical") != 0;
        const bool isNewPush = !std::exchange(wasPushed, isPushed) && isPushed;
        return isNewPush || stage.IsContinuePressed() || stage.Controls().FindNewTouchTarget() == TouchTarget::Controls;
    });
    stage.Controls().ConsumePresses(false);
    stage.Controls().SetBlockInput(stage.Controls().IsSwipe() &&
                                   stage.Controls().FindNewTouchTarget() != TouchTarget::None);
    stage.Bubble().ForceHide();
    stage.SetTapPromptVisible(false);
    stage.gameIsRunning = true;
    stage.phase = MatchStage::Phase::Play;
    stage.isWaitingForTap = false;
    StartKickoff();
}

void KickOff::StartKickoff() {
    stage.lockedByKickoff = true;
    stage.StartRoutine(PlayKickoff());
}

Routine KickOff::PlayKickoff() {
    constexpr float kWhistleDelay = 0.3f;
    BallController& ball = *BallController::Instance();
    stage.GiveRefereeSignal({});
    stage.Clock().StartPlaying();
    stage.lastAttack.OnKickOff(stage.Clock().ShouldFinish());
    stage.SetIsPlaying(true);
    if (ball.HasOwner()) stage.KickedOff.Raise(*ball.Owner()->ParentTeam());
    stage.PlayResumed.Raise();
    auto* taker = dynamic_cast<SoccerPlayer*>(ball.Owner());
    // Without an owner, or with a goalkeeper on the ball, there is no receiver. The clock and both
    // AIs then still start, but no pass is made.
    SoccerPlayer* receiver =
        taker && !taker->IsGoalkeeper() ? taker->ParentTeam()->GetClosestPlayer(taker->Position(), taker) : nullptr;
    if (receiver) receiver->SetIsPasee(receiver->Position());  // because he would otherwise run into the taker
    co_await Seconds(kWhistleDelay);
    for (Team* team : stage.Teams()) {
        team->TeamAI()->StartPlaying();
        team->BlockGoalPlayerAnimations(false);
    }
    stage.SwitchVirtualCamera(Core::VirtualCameraMatch);
    // A receiver exists only if there is a taker, so `taker` needs no check of its own.
    if (receiver) {
        taker->SetShotPower(1);
        taker->KickoffBall(receiver);
    }
    stage.lockedByKickoff = false;
}

}  // namespace Corvane::KeldarFootball
