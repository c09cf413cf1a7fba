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
    if (!isSetUp || IsLoading()) return;
    if (GetWorld().Use<Input>().BackPressed()) return DeviceBackClicked();
    if (IsPaused()) return UpdatePaused();
    if (isPausePending && !HasTransition()) return PauseClicked();
    gameShouldFinish = false;
    TurnKickCamera();
    if (gameState == GameState::MatchPreview) {
        if (IsContinuePressed()) PreviewTapped();
        return;
    }
    if (isPlaying) Think();
    interruption.Step();
    if (!isPlaying) return;
    gameShouldFinish = clock->ShouldFinish() && lastAttack.IsOver(Delta());
    gameShouldFinish ? Begin(EndPeriod(), Phase::Finishing) : UpdateCamera();
}

/// The wipe continues during a pause. The interruption is still stepped while the screen is covered, so that everybody
/// is in place when the wipe ends.
void Director::UpdatePaused() {
    if (transitionScreen->Moment() == Wipe::Covered) interruption.Step();
    if (!hasPauseWindow && IsContinuePressed()) ResumeClicked();
}

void Director::Think() {
    UpdatePlayerInfo();
    for (Team* team : Teams()) team->TeamAI()->Tick(Delta());
}

/// After a goalkeeper's kick, the open-play camera waits until a field player has the ball or the ball can be followed.
void Director::UpdateCamera() {
    const BallController& ball = *BallController::Instance();
    const bool isWithFieldPlayer = ball.HasOwner() && ball.Owner()->Type() != FieldObjectType::Goalkeeper;
    if (isWithFieldPlayer || (!ball.HasOwner() && ball.CanBeFocused())) wasGK_KickIn = false;
    if (!wasGK_KickIn) SwitchVirtualCamera(Core::VirtualCameraMatch);
}

// ---- Interruptions of play ----

/// Cancels the current interruption, and any wait for a tap or a goalkeeper.
void Director::EndInterruption() {
    interruption.StopAll(*this);
    isWaitingForTap = false;
    phase = Phase::Play;
}

void Director::Begin(Routine routine, Phase newPhase) {
    EndInterruption();
    phase = newPhase;
    interruption.Start(*this, std::move(routine));
}

void Director::RestartWithKickOff(Team& kicking) {
    EndInterruption();
    StopPlay();
    setPiece = {};
    gameState = GameState::Match;
    PlaceForKickoff(kicking);
    kickOff.StartKickoff();
}

bool Director::BallIsLocked() const { return IsGoal() || HasTransition() || (setPiece && !IsPenalty()); }

// ---- Before the first kick-off ----

void Director::PreviewTapped() {
    if (lineUps.Tapped()) MatchPreviewFinished(true);
}

void Director::MatchPreviewFinished(bool tap) {
    if (gameState != GameState::MatchPreview) return;
    if (tap) {
        for (Team* team : Teams()) team->StopVybeh();
    }
    EnterKickoff();
}

void Director::MatchPreviewResetPlayers() {
    for (Team* team : Teams()) {
        team->StopVybeh();
        team->StartPlaying();
    }
    PlaceForKickoff(kickOff.KickoffTeam());
}

void Director::EnterKickoff() {
    lineUps.End();
    kickOff.Place();
}

void Director::OnCameraAnimationFinished(int mode) {
    if (mode == Core::CameraModeMatchKickoff) {
        if (gameState == GameState::Kickoff) Begin(kickOff.AfterFlight());
    } else if (!lineUps.AreShown()) {
        MatchPreviewFinished(false);
    }
}

// ---- Goals ----

void Director::Goal(Team* scoring, bool ownGoal) {
    if (isPenaltyShootout) {
        shootout.Judge(Shootout::Verdict::Scored);
    } else if (scoring && isPlaying) {
        Begin(AfterGoal(*scoring, ownGoal), Phase::Goal);
    }
}

Routine Director::AfterGoal(Team& scoring, bool ownGoal) {
    co_await celebration.AfterGoal(scoring, ownGoal);
    co_await kickOff.StartOnTap();
}

// ---- Ball out of play ----

void Director::Aut(bool, bool) {
    if (isPlaying) Begin(throwIn.Run());
}

void Director::ThrowStart() {
    const bool isForOpponents = !setPiece.isForHumanTeam;
    StopStandard();
    if (isForOpponents) RunAlongside(throwIn.KeepPlayerInside());
}

void Director::BehindGoal(Branka* goal, BallOwner* lastToucher) {
    if (!isPlaying || !goal) return;
    Team& defender = TeamOn(goal->fieldSide);
    Team& attacker = *OtherTeam(&defender);
    Whistle({});
    const bool wasAttacker = lastToucher && Team::IsSameTeam(lastToucher->ParentTeam(), &attacker);
    if (!wasAttacker) {
        const bool isTop = BallController::Instance()->Position().z >= 0;
        const auto corner = isTop ? StadiumCornerSide::Top : StadiumCornerSide::Bottom;
        Begin(cornerKick.Run(attacker, defender.fieldSide, corner));
    } else if (SoccerPlayer* keeper = defender.Brankar()) {
        Begin(keepersKick.GoalKick(*keeper));
    }
}

void Director::CornerKickStart() {
    MarkOpponent(nullptr);  // the taker no longer has the ball
    StopStandard();
}

void Director::BrankarKickinFinish() { StopStandard(); }

void Director::PenaltyShotStart(bool attacking) {
    setPiece.canBeTaken = false;
    if (!attacking) return;
    penaltyArrow->Hide();
    if (IsPenalty()) ovladanie->Hide();
}

/// Resumes open play after a set piece has been taken.
void Director::StopStandard() {
    const SetPiece taken = std::exchange(setPiece, {});
    EndInterruption();
    SwitchState(GameState::Match);
    if (taken.taker) taken.taker->Controller()->EnableArrow(true);  // no effect if he is no longer controlled
    if (taken.kind == SetPiece::GoalKick) keepersKick.FollowGoalKick();
    ovladanie->ResetSwipeClampType();
    lastAttack.Begin(clock->ShouldFinish());
    penaltyArrow->ResetConstraints();
    penaltyArrow->SetLength(1);
    penaltyArrow->Hide();
    ovladanie->Show();
    ovladanie->LockJoystick(false);
    ovladanie->SwitchByState();
    StartPlaying();
    SwitchVirtualCamera(Core::VirtualCameraMatch);
    Resumed.Raise();
}

// ---- Ball possession ----

void Director::SetGoalKeeperHasBall() {
    if (IsPenalty()) return shootout.Judge(Shootout::Verdict::Saved);
    auto* keeper = dynamic_cast<SoccerPlayer*>(BallController::Instance()->Owner());
    if (keeper && phase != Phase::KeeperHolds) Begin(keepersKick.FromHands(*keeper), Phase::KeeperHolds);
}

void Director::OnBallOwnerChanged(BallOwner* owner) {
    if (owner) lastAttack.Received();
    const bool isGoalkeeper = owner && owner->Type() == FieldObjectType::Goalkeeper;
    if (gameState == GameState::MatchPreview) return;
    const bool isTeammate = IsInHumanTeam(owner);
    const bool isMarked = owner && !isTeammate && !isGoalkeeper && !IsPenalty();
    MarkOpponent(isMarked ? owner : nullptr);
    if (isTeammate) SwitchControlledPlayer(owner);
    ToggleTimer(false);  // started again when a goalkeeper picks up the ball
}

// ---- End of a period ----

Routine Director::EndPeriod() {
    clock->PausePlaying();
    gameIsRunning = false;
    SetIsPlaying(false);
    cameraFollow->Freeze();
    ovladanie->Hide();
    Whistle({.isLong = true});
    for (Team* team : Teams()) team->StopAllPlayers();
    Team* winner = periodEnd.Describe().next == MatchBreak::Next::Leave ? periodEnd.Winner() : nullptr;
    if (winner) {
        celebration.AfterMatch(*winner);
    } else {
        for (Team* team : Teams()) team->DoSatne(PlayingOnOppositeSide());
    }
    BallController::Instance()->HideTargetMarker();
    TurnOffControlledPlayer();
    HideMarkers();
    co_await Break(winner != nullptr);
}

Routine Director::PlayShootout() {
    co_await shootout.Run();
    celebration.AfterMatch(*periodEnd.Winner());
    co_await Break(true);
}

/// Runs a break, from the final whistle until the match continues or ends. The result is saved before its window opens,
/// because some players put their phone away at the whistle.
Routine Director::Break(bool isFilmed) {
    phase = Phase::Finishing;
    MatchBreak matchBreak = periodEnd.Describe();
    std::optional<MatchReport> result;
    if (matchBreak.next == MatchBreak::Next::Leave) result = Report(matchBreak);
    co_await periodEnd.Show(matchBreak, result ? &*result : nullptr, isFilmed);
    switch (matchBreak.next) {
        case MatchBreak::Next::Period:
            co_return NextHalf();
        case MatchBreak::Next::Shootout:
            co_return Begin(PlayShootout());
        case MatchBreak::Next::Leave:
            QuitClicked(true);
    }
}

void Director::NextHalf() {
    for (Team* team : Teams()) team->SwitchSide();
    TurnSides();
    EnterKickoff();
}

}  // namespace Corvane::KeldarFootball
