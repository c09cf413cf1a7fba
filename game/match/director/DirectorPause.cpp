// Part of Director: pausing, and leaving the match.

#include "game/control/touch/PlayerInputManager.h"
#include "game/foundation/sound/Audio.h"
#include "game/foundation/windows/PratciseBubble.h"
#include "game/match/director/Director.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball {

// ---- Pause ----

/// Whether the match can be paused now. It can't be paused during line-ups and breaks, because play is already stopped.
bool Director::CanPause() const {
    return isReady && !IsLoading() && !HasTransition() && IsAdFinished() && !IsInBreak() &&
           gameState != GameState::MatchPreview && !IsMatchFinishing();
}

/// Pauses the match. During a screen transition, the pause is delayed until the transition has ended.
void Director::PauseClicked() {
    isPausePending = HasTransition();
    if (!CanPause()) return;
    if (!IsPaused()) AudioManager::PlayClickSound();
    GameBase::PauseClicked();
}

void Director::ResumeClicked() {
    if (IsPaused()) AudioManager::PlayClickSound();
    GameBase::ResumeClicked();
}

void Director::DeviceBackClicked() {
    if (gameState == GameState::MatchPreview) {
        OnPreviewTapped();
    } else {
        GameBase::DeviceBackClicked();
    }
}

void Director::ShowPauseUi() {
    const bool isOpening = IsPaused() && CanPause();
    if (isOpening) {
        isPausePending = false;
        hiddenByPause = {topBar->IsEnabled(), !ovladanie->IsHidden(), !pratciseBubble->IsHidden()};
        ToggleGameUi(false);
        pratciseBubble->Hide();
        stats->AddPossessionOnPause();
    }
    isPauseWindowOpen =
        MatchCrew::Any([isOpening](MatchCrew& crew) { return crew.OnPauseChanged(isOpening); }) && isOpening;
    if (!isOpening) RestoreUi();
}

/// Shows the UI that the pause window had hidden. Controls that were already hidden before the pause stay hidden.
void Director::RestoreUi() {
    const auto hidden = std::exchange(hiddenByPause, {});
    if (hidden.play) ToggleGameUi(true);
    if (hidden.play && !hidden.controls) ovladanie->Hide();
    if (hidden.bubble) pratciseBubble->Show();
}

void Director::PauseTimeUi() {
    if (!isPlaying) return;
    if (IsPaused()) {
        clock->PausePlaying();
    } else {
        clock->StartPlaying();
        stats->StartLogging();
    }
}

/// Pauses the match when the app goes into the background. Does nothing during a replay, because the match would
/// otherwise continue behind the pause window when the replay ends.
void Director::OnAppSuspended() {
    if (!IsLoading() && !GetWorld().IsFrozen()) SetPaused(true);
}
/// Called when the app returns to the foreground. Opens the pause window if the match was paused without it. During a
/// screen transition, the window opens after the transition. If it can't be opened, for example during the line-ups,
/// resumes the match.
void Director::OnAppResumed() {
    if (!IsPaused() || isPauseWindowOpen || GetWorld().IsFrozen()) return;
    isPausePending = HasTransition();
    CanPause() ? ShowPauseUi() : SetPaused(false);
}

// ---- Leaving the match ----

void Director::BeforeLoadingMenu(bool finished) {
    tapToPlayUi->SetEnabled(false);
    for (Team* team : Teams()) team->ForceStopAllPlayers();
    MatchCrew::ForEach([](MatchCrew& crew) { crew.OnMatchExited(); });
    if (!finished) SendAnalytics(AnalyticsGameState::Quit, score.goals);
}

}  // namespace Corvane::KeldarFootball
