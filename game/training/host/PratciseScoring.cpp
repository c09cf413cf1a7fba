// Part of PratciseGame: rates the reports of the level's script, updates the counters, and ends the level.

#include "engine/base/Format.h"
#include "game/control/touch/PlayerInputManager.h"
#include "game/foundation/app/Utils.h"
#include "game/foundation/basics/Analytics.h"
#include "game/foundation/saves/SaveTransaction.h"
#include "game/foundation/texts/Loc.h"
#include "game/modes/ProgressEvents.h"
#include "game/training/host/LevelDisplay.h"
#include "game/training/host/PracticeResultUI.h"
#include "game/training/host/PratciseChallengeStars.h"
#include "game/training/host/PratciseData.h"
#include "game/training/host/PratciseGame.h"

namespace Corvane::KeldarFootball {

namespace {
constexpr std::string_view kFractionFormat = "{0}/{1}";
constexpr int kFailuresBeforeHint = 2;
}  // namespace

// ---- Reports ----

void PratciseGame::PratciseSuccess(float result, bool isCheckpoint, bool forceWin) {
    HandleReport({.isSuccess = true, .rankedValue = result, .isCheckpoint = isCheckpoint, .isForced = forceWin});
}
void PratciseGame::PratciseFailed(float result, bool isCheckpoint, bool forceFail) {
    HandleReport({.isSuccess = false, .rankedValue = result, .isCheckpoint = isCheckpoint, .isForced = forceFail});
}

void PratciseGame::HandleReport(const AttemptReport& report) {
    const AttemptResult result = judge.EvaluateAttempt(report);
    ShowCounters();
    UpdateChallengeStars(result.shouldClearStars);
    if (result.nextStep == AttemptResult::NextStep::Continue) return;
    if (result.IsOver()) {
        EndLevel(result);
    } else {
        isHelpPending = !result.isSuccess && Mode().CanOpenHelpAutomatically(*CareerDef()) &&
                        judge.FailureCount() == kFailuresBeforeHint;
        if (result.isSuccess) AudioManager::Play(SoundType::PratciseCheckpoint);
    }
    if (!hintBubble->IsHidden()) hintBubble->ForceHide();  // help opened in this frame would stop game time
    ShowAttemptResult(result);
    waitForTap = true;
    attemptEndTime = GetWorld().clock.RealTime();
    gameControls->CancelOrders();  // otherwise the receiver would pass on if the player had tapped Pass twice
    gameControls->SetBlockInput(true);
    tapToContinue->CanvasActive(true);
    AttemptEnded.Raise(result);
}

void PratciseGame::ShowAttemptResult(const AttemptResult& result) {
    if (!result.isSuccess) AudioManager::Play(SoundType::PratciseCheckpointFail);
    Data()->StartEmocie(result.isSuccess);
    if (!result.shouldShowBanner) return;
    if (!result.isSuccess) return failBlock->CanvasActive(true);
    const std::string praise = Loc::Get("pratcise_success");
    const int points = judge.score - std::exchange(judge.lastAnnouncedScore, judge.score);
    successBlock->SetText(result.shouldShowObjectiveCount
                              ? Format("{0}   {1}/{2}", praise, judge.completedObjectives, judge.requiredObjectives)
                          : points > 0 && !result.IsOver() ? Format("{0}   +{1}", praise, points)
                                                           : praise);
    successBlock->CanvasActive(true);
}

/// Ends the level and saves everything in one transaction, so that no partial result is saved if the app is killed.
void PratciseGame::EndLevel(const AttemptResult& result) {
    const bool isWon = result.nextStep == AttemptResult::NextStep::Won;
    LevelOutcome finalOutcome = CurrentOutcome();
    finalOutcome.isWon = isWon;
    finalOutcome.reward = result.reward;
    const SaveTransaction transaction;
    if (isWon || judge.Challenge()) {
        CompleteProgress(finalOutcome);
        const int nodePool = ProgressEvents::CupIndexOf(GameType());
        if (result.stars >= 3 && nodePool >= 0) ProgressEvents::UpdateQuest(Core::QuestMaxNode, nodePool);
    }
    if (judge.Challenge()) finalOutcome.progressAfter = result.stars;
    outcome = finalOutcome;
    SendAnalytics(isWon ? AnalyticsGameState::Complete : AnalyticsGameState::Fail);
    if (isWon) {
        if (Mode().CanAskForReview()) Utils::HandleRateDialog();
        for (Emitter* emitter : konfetti) emitter->Play();
        for (const SoundType sound : {SoundType::PratciseSuccess, SoundType::WhistleShortLong, SoundType::GoalCheer}) {
            AudioManager::Play(sound);
        }
    }
    StartRoutine(ShowResult());
}

bool PratciseGame::CompleteProgress(LevelOutcome& finalOutcome) {
    const bool isRecorded = CareerDef() && Mode().SaveResult(finalOutcome);
    LevelCompleted.Raise(finalOutcome, isRecorded);
    return isRecorded;
}

LevelOutcome PratciseGame::CurrentOutcome() const {
    return {.gameType = GameType(),
            .level = CareerDef(),
            .teamId = team.TeamId(),
            .hasDoubleRewards = Mode().HasDoubleRewards(),
            .objectives = judge.completedObjectives,
            .allObjectives = judge.requiredObjectives,
            .attempts = judge.currentAttempt,
            .allAttempts = judge.maxAttempts,
            .score = judge.score,
            .time = judge.time};
}

void PratciseGame::SendAnalytics(AnalyticsGameState state) const {
    const bool isPractice = !judge.Challenge();
    AnalyticsController::LogLevel(gameControls->IsSwipe(), CareerDef()->id, GameType(), state,
                                  isPractice ? judge.currentAttempt : 0, isPractice ? judge.completedObjectives : 0);
}

// ---- The result ----

Routine PratciseGame::ShowResult() {
    co_await Seconds(1);
    if (!IsOver() || !resultUi->IsHidden()) co_return;
    waitForTap = false;
    PratciseFinished();
}

void PratciseGame::PratciseFinished() {
    HideBlocks();
    wasResultClicked = false;
    horneUI->SetUICanvas(false);
    gameControls->Hide();
    resultUi->SetValues(*outcome);
    resultUi->Open(false);
}

void PratciseGame::StopAndClearConfetti() {
    for (Emitter* emitter : konfetti) {
        emitter->Stop();
        emitter->Clear();
    }
}

// ---- Counters ----

void PratciseGame::ShowCounters() {
    if (judge.IsGoalChallenge()) {
        const std::string goals = Format("{0}", judge.completedObjectives);
        horneUI->SetGoalsText(goals);
        horneUI->SetObjectivesText(goals);  // only one of the two is visible
    } else {
        horneUI->SetObjectivesText(Format(kFractionFormat, judge.completedObjectives, judge.requiredObjectives));
    }
    horneUI->SetAttemptsText(Format(kFractionFormat, judge.currentAttempt, judge.maxAttempts));
}

void PratciseGame::UpdateObjectives(int objectives) {
    judge.completedObjectives = objectives;
    ShowCounters();
}

void PratciseGame::UpdateScore(int score) {
    judge.score = score;
    horneUI->SetScoreText(Format("{0}", score));
    UpdateChallengeStars(false);
}

void PratciseGame::UpdateTimer(float seconds) {
    constexpr int kWarning = 10;
    judge.time = std::max(seconds, 0.0f);
    int minutes = 0, remainingSeconds = 0;
    horneUI->SetTimerText(Utils::FormatTime(judge.time, minutes, remainingSeconds));
    horneUI->SetTimerBg(minutes == 0 && remainingSeconds <= kWarning && remainingSeconds % 2 == 0);
    UpdateChallengeStars(false);
}

void PratciseGame::UpdateChallengeStars(bool fail) {
    const std::optional<int> stars = fail ? 0 : judge.CurrentStars();
    if (stars) horneUI->ChallengeStars().UpdateIcons(*stars);
}

}  // namespace Corvane::KeldarFootball
