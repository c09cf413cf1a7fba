// What the buttons on the pitch do; those of a gamepad do the same.

#include "game/control/touch/PlayerInputManager.h"
#include "game/control/widgets/ControlButton.h"
#include "game/control/widgets/PowerBooster.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/contracts/IBrankarController.h"
#include "game/pitch/footballer/SoccerPlayer.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball {

// ---- The power bar ----

void PlayerInputManager::ResetBooster() {
    if (!powerBooster) return;
    powerBooster->SetTarget(Pawn());
    powerBooster->ResetShotPower();
}
void PlayerInputManager::HideBooster() {
    if (powerBooster && !powerBooster->IsHidden()) powerBooster->Hide();
}
/// True when it is full.
bool PlayerInputManager::FillBooster() {
    if (!powerBooster) return false;
    if (!powerBooster->HasTarget()) ResetBooster();
    return powerBooster->UpdateShotPower();
}
float PlayerInputManager::BoosterPower(float without) const {
    return powerBooster ? powerBooster->ShotPower() : without;
}

// ---- Pass, and the slide button, which passes too ----

void PlayerInputManager::BeginPass(Press& press, bool isReady) {
    press = {.isDown = true};
    if (!isReady || !currentController) return;
    currentController->SuspendTurnTimer(false);
    if (!HasBall() || queuedPass || !currentController->CanPass()) return;
    press.canStart = true;
    ResetBooster();
}

/// A full bar passes by itself.
void PlayerInputManager::HoldPass(Press& press, bool isAllowed, Handler up, Handler click) {
    if (!GameIsPlaying() || !currentController) return;
    currentController->SuspendTurnTimer(false);
    if (!isAllowed || !HasBall() || !currentController->CanPass()) {
        HideBooster();
        press.canStart = false;
    } else if (press.isDown && press.canStart && FillBooster()) {
        (this->*up)();
        (this->*click)();
    }
}

void PlayerInputManager::EndPass(bool isAllowed) {
    if (inputEnabled && isAllowed && GameIsPlaying() && currentController) {
        currentController->SuspendTurnTimer(false);
        if (currentController->CanPass() && Pawn()) Pawn()->SetShotPower(BoosterPower(1));
    }
    HideBooster();
}

void PlayerInputManager::PassButtonDown() { BeginPass(pass, inputEnabled && CanPressPassButton() && GameIsPlaying()); }
void PlayerInputManager::PassButtonHeld() {
    HoldPass(pass, CanPressPassButton(), &PlayerInputManager::PassButtonUp, &PlayerInputManager::PassButtonClick);
}
void PlayerInputManager::PassButtonUp() { EndPass(CanPressPassButton()); }

void PlayerInputManager::PassButtonClick() {
    const bool wasDown = std::exchange(pass.isDown, false);
    if (!wasDown || !inputEnabled || !CanPressPassButton() || !GameIsPlaying() || !currentController) return;
    if (!PawnHasBall()) {
        ChangePlayer(true);
    } else if (pass.canStart) {
        PassBall(false);
    }
}

void PlayerInputManager::SlideButtonDown() { BeginPass(slide, inputEnabled && CanPressSlideButton() && !MatchRests()); }
void PlayerInputManager::SlideButtonHeld() {
    HoldPass(slide, CanPressSlideButton(), &PlayerInputManager::SlideButtonUp, &PlayerInputManager::SlideButtonClick);
}
void PlayerInputManager::SlideButtonUp() { EndPass(CanPressSlideButton()); }

void PlayerInputManager::SlideButtonClick() {
    const bool wasDown = std::exchange(slide.isDown, false);
    if (!wasDown || !inputEnabled || !CanPressSlideButton() || !GameIsPlaying() || !currentController) return;
    if (HasBall()) {
        if (slide.canStart) PassBall(false);
    } else if (!currentController->IsSprinting()) {
        currentController->UpdateSprint(false);
        Slide();
    }
}

void PlayerInputManager::Slide() {
    if (UsesButtons() && CanSlide()) Pawn()->TacklePlayer(true);
}

// ---- Shoot: without the ball, it chases ----

void PlayerInputManager::ShootButtonDown() {
    shoot = {.isDown = true};
    if (!currentController) return;
    if (GameIsPlaying()) currentController->SuspendTurnTimer(false);
    if (!CanPressShootButton() || !HasBall() || queuedShot || !currentController->CanShoot()) return;
    shoot.canStart = true;
    const bool hasBar = specialMode != SpecialMode::MaxPower && specialMode != SpecialMode::RandomPower;
    if (hasBar) ResetBooster();
}

/// Once the shot leaves by itself: with a full bar, or at once where power is not the human's choice.
std::optional<float> PlayerInputManager::PowerOfHeldShot() {
    constexpr float kThunderKicksShotPower = 0.8f;
    if (specialMode == SpecialMode::MaxPower) return kThunderKicksShotPower;
    if (specialMode == SpecialMode::RandomPower) return std::min(GetWorld().random.Value(), shootMaxPower);
    if (!FillBooster()) return {};
    return std::min(BoosterPower(1), shootMaxPower);
}

void PlayerInputManager::ShootButtonHeld() {
    if (!currentController) return;
    if (CanPressShootButton() && HasBall() && currentController->CanShoot()) {
        const auto power = shoot.isDown && shoot.canStart ? PowerOfHeldShot() : std::nullopt;
        if (!power) return;
        ShootButtonUp();
        Pawn()->SetShotPower(*power);
        return ShootButtonClick();
    }
    HideBooster();
    shoot = {};
    if (inputEnabled && SteersFieldPlayer() && !MatchRests() && !SetPiece::Current()) Defend();
}

void PlayerInputManager::ShootButtonUp() {
    const bool hasBar = specialMode != SpecialMode::MaxPower && specialMode != SpecialMode::RandomPower;
    if (currentController && CanPressShootButton()) {
        currentController->SuspendTurnTimer(false);
        if (currentController->CanShoot() && hasBar && Pawn()) {
            Pawn()->SetShotPower(std::min(BoosterPower(shootMaxPower), shootMaxPower));
        }
    }
    HideBooster();
}

void PlayerInputManager::ShootButtonClick() {
    const bool isReady = GameIsPlaying() && CanPressShootButton() && currentController;
    const bool canStart = shoot.isDown && shoot.canStart;
    shoot.isDown = false;
    focusSwitchTimer.reset();
    if (!isReady) return;
    if (!HasBall()) {
        if (CanRequestFirstTimeShot()) firstTimeShot = {GetWorld().clock.Time()};
    } else if (canStart && SetPiece::Current().kind == SetPiece::GoalKick) {
        if (currentController->CanShoot()) Pawn()->BrankarKickinShootBall();
    } else if (canStart) {
        ShootBall({.isThrow = SetPiece::Current().kind == SetPiece::ThrowIn});
    }
}

/// Our pass is rolling to one of us.
bool PlayerInputManager::CanRequestFirstTimeShot() const {
    if (!ball || ball->HasOwner() || !SteersFieldPlayer() || !IsOpenPlay() || !CanPressShootButton()) return false;
    const BallOwner* last = ball->PreviousOwner();
    const bool isOurs = last && Team::Equal(last->ParentTeam(), Pawn()->ParentTeam());
    return isOurs && ball->IsMoving() && ball->Movement()->CanBeOneTouch();
}

// ---- Special: a short press is a trick or a slide, a long one a sprint ----

void PlayerInputManager::SpecialButtonDown() {
    if (inputEnabled && CanPressSpecialButton() && !MatchRests()) specialDown = true;
}

void PlayerInputManager::SpecialButtonHeld() {
    if (!specialDown || !inputEnabled || !CanPressSpecialButton() || MatchRests() || !SteersFieldPlayer()) return;
    currentController->UpdateSprint(true);
    wasSprint |= currentController->IsSprinting();
}

void PlayerInputManager::SpecialButtonClick() {
    const bool hasSprinted = std::exchange(wasSprint, false);
    const bool isReady = inputEnabled && CanPressSpecialButton() && currentController && GameIsPlaying();
    if (!isReady || !std::exchange(specialDown, false)) return;
    const bool isSprinting = currentController->IsSprinting();
    if (SteersFieldPlayer() || !isSprinting) currentController->UpdateSprint(false);
    if (isSprinting) return;
    if (!HasBall()) {
        if (!slideButton && layout.trick) Slide();  // where a tap is worth nothing, he only sprints
    } else if (!hasSprinted && layout.trick && currentController->CanSpecialMove()) {
        Pawn()->SpecialMove();
    }
}

void PlayerInputManager::SpecialButtonExit() {
    if (SteersFieldPlayer() && currentController->IsSprinting()) currentController->UpdateSprint(false);
}

// ---- Dives. The names are those of the screen: the keeper faces it. ----

IBrankarController* PlayerInputManager::DivingKeeper(bool isAllowed) const {
    if (!isAllowed || !FacesPenalty() || !SteersGoalkeeper()) return nullptr;
    return dynamic_cast<IBrankarController*>(currentController.Get());
}
void PlayerInputManager::JumpLeftButtonClick() {
    if (IBrankarController* keeper = DivingKeeper(layout.jumpLeft)) keeper->JumpLeft();
}
void PlayerInputManager::JumpRightButtonClick() {
    if (IBrankarController* keeper = DivingKeeper(layout.jumpRight)) keeper->JumpRight();
}

}  // namespace Corvane::KeldarFootball
