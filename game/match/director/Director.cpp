#include "game/match/director/Director.h"

#include "engine/device/Input.h"
#include "game/control/touch/PlayerInputManager.h"
#include "game/match/director/CameraFollowTarget.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/contracts/TeamAIBase.h"
#include "game/pitch/footballer/SoccerPlayer.h"
#include "game/pitch/goal/Branka.h"
#include "game/pitch/marks/PenaltyArrow.h"

namespace Corvane::KeldarFootball {

// ---- Every frame ----

void Director::Update() {
    if (!isReady || IsLoading()) return;
    if (GetWorld().GetService<Input>().WasBackPressed()) return DeviceBackClicked();
    if (IsPaused()) return UpdatePaused();
    if (isPausePending && !HasTransition()) return PauseClicked();
    gameShouldFinish = false;
    UpdateKickCamera();
    if (gameState == GameState::MatchPreview) {
        if (IsContinuePressed()) OnPreviewTapped();
        return;
    }
    if (isPlaying) UpdateAI();
    interruptionRoutines.ResumeDueRoutines();
    if (!isPlaying) return;
    gameShouldFinish = clock->ShouldFinish() && lastAttack.UpdateAndCheckIfOver(DeltaTime());
    gameShouldFinish ? StartInterruption(EndPeriod(), Phase::Finishing) : UpdateCamera();
}

/// Updates the match while it is paused. A screen transition still finishes, so that all footballers are in place when
/// the match resumes.
void Director::UpdatePaused() {
    if (transitionScreen->CurrentStage() == TransitionStage::Covered) interruptionRoutines.ResumeDueRoutines();
    if (!isPauseWindowOpen && IsContinuePressed()) ResumeClicked();
}

void Director::UpdateAI() {
    UpdatePlayerInfo();
    for (Team* team : Teams()) team->TeamAI()->Tick(DeltaTime());
}

/// Switches to the camera for open play. After a long kick by a goalkeeper, waits until a field player has the ball or
/// the ball has landed.
void Director::UpdateCamera() {
    const BallController& ball = *BallController::Instance();
    const bool isWithFieldPlayer = ball.HasOwner() && ball.Owner()->Type() != FieldObjectType::Goalkeeper;
    if (isWithFieldPlayer || (!ball.HasOwner() && ball.CanBeFocused())) wasGK_KickIn = false;
    if (!wasGK_KickIn) SwitchVirtualCamera(Core::VirtualCameraMatch);
}

// ---- Interruptions of play ----

/// Cancels the current interruption of play, and stops waiting for a tap.
void Director::EndInterruption() {
    interruptionRoutines.StopAll(*this);
    MatchCrew::ForEach([](MatchCrew& crew) { crew.HideGestureHint(); });
    isWaitingForTap = false;
    phase = Phase::Play;
}

void Director::StartInterruption(Routine routine, Phase newPhase) {
    EndInterruption();
    phase = newPhase;
    interruptionRoutines.Start(*this, std::move(routine));
}

void Director::RestartWithKickOff(Team& kickingTeam) {
    EndInterruption();
    StopPlaying();
    setPiece = {};
    gameState = GameState::Match;
    PlacePlayersForKickoff(kickingTeam);
    kickOff.StartKickoff();
}

bool Director::BallIsLocked() const { return WasGoalJustScored() || HasTransition() || (setPiece && !IsPenalty()); }

// ---- Before the first kick-off ----

void Director::OnPreviewTapped() {
    if (preMatchSequence.OnTapped()) MatchPreviewFinished(true);
}

void Director::MatchPreviewFinished(bool wasSkipped) {
    if (gameState != GameState::MatchPreview) return;
    if (wasSkipped) {
        for (Team* team : Teams()) team->StopVybeh();
    }
    PrepareKickOff();
}

void Director::MatchPreviewResetPlayers() {
    for (Team* team : Teams()) {
        team->StopVybeh();
        team->StartPlaying();
    }
    PlacePlayersForKickoff(kickOff.KickoffTeam());
}

void Director::PrepareKickOff() {
    preMatchSequence.End();
    kickOff.PlacePlayers();
}

void Director::OnCameraAnimationFinished(int mode) {
    if (mode == Core::CameraModeMatchKickoff) {
        if (gameState == GameState::Kickoff) StartInterruption(kickOff.ContinueAfterCameraFlight());
    } else if (!preMatchSequence.AreLineUpsShown()) {
        MatchPreviewFinished(false);
    }
}

// ---- Goals ----

void Director::Goal(Team* scoringTeam, bool isOwnGoal) {
    if (isPenaltyShootout) {
        shootout.SetResult(Shootout::PenaltyResult::Scored);
    } else if (scoringTeam && isPlaying) {
        StartInterruption(RunAfterGoal(*scoringTeam, isOwnGoal), Phase::Goal);
    }
}

Routine Director::RunAfterGoal(Team& scoringTeam, bool isOwnGoal) {
    co_await celebration.RunAfterGoal(scoringTeam, isOwnGoal);
    co_await kickOff.StartOnTap();
}

// ---- Ball out of play ----

void Director::Aut(bool, bool) {
    if (isPlaying) StartInterruption(throwIn.Run());
}

void Director::ThrowStart() {
    const bool isForOpponents = !setPiece.isForHumanTeam;
    StopStandard();
    if (isForOpponents) RunDuringInterruption(throwIn.KeepPlayerInside());
}

void Director::BehindGoal(Branka* goal, BallOwner* lastToucher) {
    if (!isPlaying || !goal) return;
    Team& defender = TeamDefending(goal->fieldSide);
    Team& attacker = *OtherTeam(&defender);
    GiveRefereeSignal({});
    const bool wasAttacker = lastToucher && Team::IsSameTeam(lastToucher->ParentTeam(), &attacker);
    if (!wasAttacker) {
        const bool isTop = BallController::Instance()->Position().z >= 0;
        const auto corner = isTop ? StadiumCornerSide::Top : StadiumCornerSide::Bottom;
        StartInterruption(cornerKick.Run(attacker, defender.fieldSide, corner));
    } else if (SoccerPlayer* keeper = defender.Brankar()) {
        StartInterruption(goalkeeperKick.RunGoalKick(*keeper));
    }
}

void Director::CornerKickStart() {
    SetOpponentMarkerTarget(nullptr);  // the taker no longer has the ball
    StopStandard();
}

void Director::BrankarKickinFinish() { StopStandard(); }

void Director::PenaltyShotStart(bool isAttacking) {
    setPiece.canBeTaken = false;
    if (!isAttacking) return;
    penaltyArrow->Hide();
    if (IsPenalty()) ovladanie->Hide();
}

/// Resumes open play after a set piece has been taken.
void Director::StopStandard() {
    const SetPiece taken = std::exchange(setPiece, {});
    EndInterruption();
    SwitchState(GameState::Match);
    if (taken.taker) taken.taker->Controller()->EnableArrow(true);  // has no effect if he is no longer controlled
    if (taken.kind == SetPiece::GoalKick) goalkeeperKick.FollowGoalKick();
    ovladanie->ResetSwipeClampType();
    lastAttack.OnPlayResumed(clock->ShouldFinish());
    penaltyArrow->ResetConstraints();
    penaltyArrow->SetLength(1);
    penaltyArrow->Hide();
    ovladanie->Show();
    ovladanie->LockJoystick(false);
    ovladanie->SwitchByState();
    StartPlaying();
    SwitchVirtualCamera(Core::VirtualCameraMatch);
    PlayResumed.Raise();
}

// ---- Ball possession ----

void Director::SetGoalKeeperHasBall() {
    if (IsPenalty()) return shootout.SetResult(Shootout::PenaltyResult::Saved);
    auto* keeper = dynamic_cast<SoccerPlayer*>(BallController::Instance()->Owner());
    if (keeper && phase != Phase::GoalkeeperHolding)
        StartInterruption(goalkeeperKick.RunKickFromHands(*keeper), Phase::GoalkeeperHolding);
}

void Director::OnBallOwnerChanged(BallOwner* owner) {
    if (owner) lastAttack.OnBallReceived();
    const bool isGoalkeeper = owner && owner->Type() == FieldObjectType::Goalkeeper;
    if (gameState == GameState::MatchPreview) return;
    const bool isTeammate = IsInHumanTeam(owner);
    const bool isMarked = owner && !isTeammate && !isGoalkeeper && !IsPenalty();
    SetOpponentMarkerTarget(isMarked ? owner : nullptr);
    if (isTeammate) SwitchControlledPlayer(owner);
    ToggleTimer(false);  // hides the goalkeeper's countdown, which restarts when a goalkeeper picks up the ball
}

// ---- End of a period ----

Routine Director::EndPeriod() {
    clock->PausePlaying();
    gameIsRunning = false;
    SetIsPlaying(false);
    cameraFollow->Freeze();
    ovladanie->Hide();
    GiveRefereeSignal({.isLongWhistle = true});
    for (Team* team : Teams()) team->StopAllPlayers();
    Team* winner =
        periodEnd.SummarizePeriod().nextPhase == PeriodSummary::NextPhase::Leave ? periodEnd.Winner() : nullptr;
    if (winner) {
        celebration.ReactToResult(*winner);
    } else {
        for (Team* team : Teams()) team->DoSatne(PlayingOnOppositeSide());
    }
    BallController::Instance()->HideTargetMarker();
    TurnOffControlledPlayer();
    ClearMarkers();
    co_await RunBreak(winner != nullptr);
}

Routine Director::PlayShootout() {
    co_await shootout.Run();
    celebration.ReactToResult(*periodEnd.Winner());
    co_await RunBreak(true);
}

/// Runs the break after a period or shoot-out, and then continues or ends the match. If `hasCloseUp` is true, the
/// camera isn't changed, because it already shows a close-up. The final result is saved before it is shown, because
/// some players close the app at the final whistle.
Routine Director::RunBreak(bool hasCloseUp) {
    phase = Phase::Finishing;
    PeriodSummary summary = periodEnd.SummarizePeriod();
    std::optional<MatchReport> result;
    if (summary.nextPhase == PeriodSummary::NextPhase::Leave) result = ReportResult(summary);
    co_await periodEnd.Show(summary, result ? &*result : nullptr, hasCloseUp);
    switch (summary.nextPhase) {
        case PeriodSummary::NextPhase::Period:
            co_return NextHalf();
        case PeriodSummary::NextPhase::Shootout:
            co_return StartInterruption(PlayShootout());
        case PeriodSummary::NextPhase::Leave:
            QuitClicked(true);
    }
}

void Director::NextHalf() {
    for (Team* team : Teams()) team->SwitchSide();
    RotateStadium();
    PrepareKickOff();
}

}  // namespace Corvane::KeldarFootball
