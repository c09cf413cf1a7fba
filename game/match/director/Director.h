#pragma once

#include "game/foundation/basics/Analytics.h"
#include "game/match/director/ScorerStats.h"
#include "game/match/director/interruptions/Celebration.h"
#include "game/match/director/interruptions/CornerKick.h"
#include "game/match/director/interruptions/GoalkeeperKick.h"
#include "game/match/director/interruptions/KickOff.h"
#include "game/match/director/interruptions/PeriodEnd.h"
#include "game/match/director/interruptions/PreMatchSequence.h"
#include "game/match/director/interruptions/Shootout.h"
#include "game/match/director/interruptions/ThrowIn.h"

namespace Corvane::KeldarFootball {

struct TeamDefinition;

/// Sets up a match from GameInfo and the game mode, runs it from the line-ups to the final whistle, and reports the
/// result to the mode. Officials, banners and everything else that only accompanies a match derive from MatchCrew.
///
/// A match has three layers, and each depends only on the layers below it. Game holds the state that other code may
/// query, MatchStage provides the operations, and Director decides when to use them. Each interruption of play, such as
/// ThrowIn, is a class in the folder `interruptions` that accesses the match only through MatchStage. Director starts
/// the interruption and continues the match when it ends.
///
///     Director.cpp         frame update, interruptions, and what follows them
///     DirectorSetup.cpp    setup, until both teams are on the pitch
///     DirectorPause.cpp    pausing, and leaving the match
///     DirectorReport.cpp   the result, and the counters for achievements
class Director final : public MatchStage {
public:
    static void Describe(Type<Director>& type);

    bool WasGoalJustScored() const override { return phase == Phase::Goal || shootout.WasPenaltyScored(); }
    void MatchPreviewFinished(bool wasSkipped) override;
    void CoverScreen() override { BeginTransition(0); }
    void MatchPreviewResetPlayers() override;
    void EndBreak() override { periodEnd.EndBreak(); }
    void RestartWithKickOff(Team& kickingTeam) override;

    // ---- MatchRules ----

    bool BallIsLocked() const override;
    bool GameShouldFinish() const override { return gameShouldFinish; }

    void Goal(Team* scoringTeam, bool isOwnGoal) override;
    void BehindGoal(Branka* goal, BallOwner* lastToucher) override;
    void Aut(bool debugHome, bool debugAway) override;
    void ThrowStart() override;
    void CornerKickStart() override;
    void PenaltyShotStart(bool isAttacking) override;
    void BrankarKickinFinish() override;
    void SetGoalKeeperHasBall() override;
    void CelebrationFinished(SoccerPlayer* player, int /*index*/) override { celebration.OnReactionFinished(player); }
    void CryFinished(SoccerPlayer* player, int /*index*/) override { celebration.OnReactionFinished(player); }

    void StatUpdated(TeamSide side, GameStatType type, bool complete) override;
    void StatUpdatedF(GameStatType type, float value) override;

    bool IsPratciseShootoutTutorialAttack() const override { return shootout.IsPratciseShootoutTutorialAttack(); }
    bool IsPratciseShootoutTutorialDefend() const override { return shootout.IsPratciseShootoutTutorialDefend(); }
    void SetPratciseShootoutTutorialHand(bool active, bool isAttacking) override {
        shootout.SetPratciseShootoutTutorialHand(active, isAttacking);
    }

    // ---- Pause ----

    void PauseClicked() override;
    void ResumeClicked() override;
    void DeviceBackClicked() override;

    void OnStart() override;
    void OnDestroy() override;
    void Update() override;

private:
    void UpdatePaused();
    void UpdateAI();
    void UpdateCamera();

    // ---- Interruptions of play ----

    /// Cancels the current interruption of play and starts a new one.
    void StartInterruption(Routine routine, Phase newPhase = Phase::Play);
    void EndInterruption();
    void OnPreviewTapped();
    void PrepareKickOff();
    void OnCameraAnimationFinished(int mode);
    Routine RunAfterGoal(Team& scoringTeam, bool isOwnGoal);
    void StopStandard();
    void OnBallOwnerChanged(BallOwner* owner);
    Routine EndPeriod();
    Routine PlayShootout();
    Routine RunBreak(bool hasCloseUp);
    void NextHalf();

    PreMatchSequence preMatchSequence{*this};
    KickOff kickOff{*this};
    ThrowIn throwIn{*this};
    CornerKick cornerKick{*this};
    GoalkeeperKick goalkeeperKick{*this};
    ScorerStats scorerStats{*this};
    Celebration celebration{*this, scorerStats};
    Shootout shootout{*this, scorerStats};
    PeriodEnd periodEnd{*this};
    bool gameShouldFinish = false;  ///< updated every frame

    // ---- DirectorSetup.cpp ----

    Routine SetUp();
    /// Determines which match to play, from GameInfo and the game mode. Returns false if the match or one of its teams
    /// doesn't exist.
    bool ReadMatchConfig();
    Routine StartStadium();
    void PrepareUi();
    Routine CreateTeams();
    bool HasEntrySequence() const { return !IsPratciseShootout() && !config.isPractice; }
    void BeginMatch();

    /// The templates for field players, goalkeepers, and the dummies that replace goalkeepers in matches without them.
    std::string playerPrefab, gkPrefab, dummyGkPrefab;
    const TeamDefinition *homeDefinition = nullptr, *awayDefinition = nullptr;

    // ---- DirectorPause.cpp ----

    bool CanPause() const;
    void ShowPauseUi() override;
    void RestoreUi();
    void PauseTimeUi() override;
    void BeforeLoadingMenu(bool finished) override;
    void OnAppSuspended() override;
    void OnAppResumed() override;

    bool isPauseWindowOpen = false;
    struct {
        bool play = false, controls = false, bubble = false;
    } hiddenByPause;  ///< UI that the pause window has hidden, to be shown again when the window closes

    // ---- DirectorReport.cpp ----

    MatchReport CreateReport() const;
    MatchReport ReportResult(PeriodSummary& summary);
    void SendAnalytics(AnalyticsGameState state, Score goals) const;
};

}  // namespace Corvane::KeldarFootball
