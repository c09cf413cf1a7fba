// Part of Director: pausing, and leaving the match.

#include "game/control/touch/PlayerInputManager.h"
#include "game/foundation/sound/Audio.h"
#include "game/foundation/windows/PratciseBubble.h"
#include "game/match/director/Director.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball {

// ---- Pause ----

/// Line-ups and breaks can't be paused. They have their own windows, and no play is running.
bool Director::CanPause() const {
    return isSetUp && !IsLoading() && !HasTransition() && AdFinished() && !IsInBreak() &&
           gameState != GameState::MatchPreview && !IsMatchFinishing();
}

/// A pause requested during a wipe, which begins with the whistle, starts after the wipe.
void Director::PauseClicked() {
    isPausePending = HasTransition();
    if (!CanPause()) return;
    if (!IsPaused()) AudioManager::Click();
    GameBase::PauseClicked();
}

void Director::ResumeClicked() {
    if (IsPaused()) AudioManager::Click();
    GameBase::ResumeClicked();
}

void Director::DeviceBackClicked() {
    if (gameState == GameState::MatchPreview) {
        PreviewTapped();
    } else {
        GameBase::DeviceBackClicked();
    }
}

void Director::ShowPauseUi() {
    const bool isUp = IsPaused() && CanPause();
    if (isUp) {
        isPausePending = false;
        hiddenByPause = {topBar->IsEnabled(), !ovladanie->IsHidden(), !pratciseBubble->IsHidden()};
        ToggleGameUi(false);
        pratciseBubble->Hide();
        stats->AddPossessionOnPause();
    }
    hasPauseWindow = MatchCrew::Any([isUp](MatchCrew& crew) { return crew.Pause(isUp); }) && isUp;
    if (!isUp) RestoreUi();
}

/// Shows what the pause window had hidden. The controls stay hidden if a celebration had hidden them before.
void Director::RestoreUi() {
    const auto before = std::exchange(hiddenByPause, {});
    if (before.play) ToggleGameUi(true);
    if (before.play && !before.controls) ovladanie->Hide();
    if (before.bubble) pratciseBubble->Show();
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

/// A replay isn't paused. It suspends the whole world, so the match would continue behind the pause window after it.
void Director::AppLeft() {
    if (!IsLoading() && !GetWorld().IsHeld()) SetIsPaused(true);
}
/// Ends a pause that has no window where none may open, because line-ups, breaks and wipes wait for the player anyway.
/// Otherwise the window opens now, in case it couldn't when the player left.
void Director::AppReturned() {
    if (!IsPaused() || hasPauseWindow || GetWorld().IsHeld()) return;
    CanPause() ? ShowPauseUi() : SetIsPaused(false);
}

// ---- Leaving the match ----

void Director::BeforeLoadingMenu(bool finished) {
    tapToPlayUi->SetEnabled(false);
    for (Team* team : Teams()) team->ForceStopAllPlayers();
    MatchCrew::ForEach([](MatchCrew& crew) { crew.Leave(); });
    if (!finished) SendAnalytics(AnalyticsGameState::Quit, score.goals);
}

}  // namespace Corvane::KeldarFootball
