// Part of PratciseGame: help and pauses (both stop game time), and leaving the level.

#include "engine/device/Input.h"
#include "game/control/touch/PlayerInputManager.h"
#include "game/control/widgets/TutorialHand.h"
#include "game/foundation/sound/Audio.h"
#include "game/match/director/CameraFollowTarget.h"
#include "game/training/host/LevelDisplay.h"
#include "game/training/host/PracticeResultUI.h"
#include "game/training/host/PratciseGame.h"

namespace Corvane::KeldarFootball {

// ---- Help ----

/// Places the help text beside its button, where it doesn't cover important footballers.
void PratciseGame::SetupHintBubble(std::string_view text) {
    constexpr float kTailOffset = 50;  // between tail and top edge of the bubble
    const Object& button = *horneUI->GetObject().FindDescendant("Hint");
    const Vec2 offset{button.GetLayoutRect()->Size().x / 2, kTailOffset};
    hintBubble->Setup(text, hintBubble->PositionForTarget(button) + offset, PratciseBubbleDirection::LeftTop,
                      {.swipeMode = gameControls->IsSwipe()});
}

/// Shows the level's default help text, with each | replaced by a line break.
void PratciseGame::HintBubbleDefaultText() {
    if (!CareerDef()) return;
    std::string text = Mode().HelpText(*CareerDef(), gameControls->IsSwipe());
    for (size_t separator = text.find('|'); separator != std::string::npos; separator = text.find('|'))
        text.replace(separator, 1, " \n");
    if (text.empty() || text == hintBubble->GetCurrentText()) return;
    SetupHintBubble(text);
}

void PratciseGame::HintClicked() {
    if (!resultUi->IsHidden() || waitForTap) return;
    if (hintBubble->IsHidden()) AudioManager::PlayClickSound();
    joystickBeforeHelp = gameControls->Joystick()->Axes();
    hintBubble->Clicked();
}

/// Whether the player's input should close the help. Ignores on-screen buttons, which close it when released, and a
/// joystick that has been held since before the help opened.
bool PratciseGame::HasCloseHelpInput() const {
    constexpr float kMinPush = 0.5f;
    const Vec2 push = gameControls->Joystick()->Axes();
    if (glm::length(push) > kMinPush && glm::distance(push, joystickBeforeHelp) > kMinPush) return true;
    return GetWorld().GetService<Input>().WasAnythingPressed() &&
           gameControls->FindNewTouchTarget() != TouchTarget::Other;
}

/// Opens the help once the footballers and the camera are in place. Opening it earlier would freeze them on the way,
/// because the help pauses the game.
void PratciseGame::ShowHint() {
    pratciseCamera->ForceUpdate();
    if (stepsSinceRestart < kStepsToSettle) return;
    isHelpPending = false;
    HintClicked();
    gameControls->SetBlockInput(false);
}

void PratciseGame::ActiveBlocks(bool active) {
    successBlock->Active(active);
    failBlock->Active(active);
    tapToContinue->Active(active);
    bubble->GetObject().SetActive(active);
    hintBubble->DefaultState();
}

// ---- Pause ----

bool PratciseGame::IsResultUIHidden() const { return resultUi->IsHidden(); }

void PratciseGame::PauseClicked() {
    if (!isReady || !Data() || !resultUi->IsHidden()) return;
    AudioManager::PlayClickSound();
    if (!hintBubble->IsHidden()) hintBubble->ForceHide();
    GameBase::PauseClicked();
    if (tutorialHand) tutorialHand->SetPaused(IsPaused());
}

void PratciseGame::ShowPauseUi() {
    if (!IsPaused() || !Data() || !resultUi->IsHidden()) return;
    horneUI->SetUICanvas(false);
    gameControls->Hide();
    ActiveBlocks(false);
    LevelOutcome pausedOutcome = CurrentOutcome();
    pausedOutcome.isLevelPaused = true;
    resultUi->SetValues(pausedOutcome);
    resultUi->Open(true);
}

void PratciseGame::ResumeClicked() {
    if (isPlaying || waitForTap) {
        horneUI->SetUICanvas(true);
        gameControls->Show();
    }
    if (!resultUi->IsHidden()) {
        resultUi->Hide();
        ActiveBlocks(true);
    }
    AudioManager::PlayClickSound();
    GameBase::ResumeClicked();
    if (tutorialHand) tutorialHand->SetPaused(false);
}

/// Pauses the level when the app goes into the background.
void PratciseGame::OnAppSuspended() {
    if (!isReady || !Data() || IsLoading()) return;
    if (!hintBubble->IsHidden()) hintBubble->ForceHide();
    SetPaused(true);
    if (tutorialHand) tutorialHand->SetPaused(true);
}
/// Opens the pause screen when the app returns to the foreground. If the result screen is open, resumes the game
/// instead.
void PratciseGame::OnAppResumed() {
    if (!IsPaused() || IsLoading()) return;
    if (resultUi->IsHidden()) return ShowPauseUi();
    if (!resultUi->IsPauseMenu()) SetPaused(false);
}

// ---- Leaving the level ----

void PratciseGame::QuitClicked(bool finished) {
    if (IsLoading()) return;
    if (!resultUi->IsHidden()) resultUi->Hide();
    if (!IsOver() && CareerDef()) SendAnalytics(AnalyticsGameState::Quit);
    GameBase::QuitClicked(finished || IsOver());
}

void PratciseGame::ResultClicked(bool shouldQuit) {
    if (std::exchange(wasResultClicked, true)) return;
    AudioManager::PlayClickSound();
    if (!shouldQuit) StopAndClearConfetti();
    resultUi->Close(shouldQuit);
}

void PratciseGame::RestartClicked() {
    resultUi->Hide();
    horneUI->SetUICanvas(true);
    gameControls->Show();
    ActiveBlocks(true);
    judge.Reset();
    ShowCounters();
    Restart(true);
    tapToContinue->CanvasActive(true, true);
}

void PratciseGame::SkipClicked() {
    if (std::exchange(wasSkipClicked, true)) return;
    LevelOutcome skippedOutcome = CurrentOutcome();
    skippedOutcome.isWon = true;
    if (!CompleteProgress(skippedOutcome)) return;
    outcome = skippedOutcome;
    QuitClicked(true);
}

}  // namespace Corvane::KeldarFootball
