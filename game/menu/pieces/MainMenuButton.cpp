#include "game/menu/pieces/MainMenuButton.h"

#include "game/menu/app/MainMenu.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<MainMenuButton> kMainMenuButton;
}

void MainMenuButton::Describe(Type<MainMenuButton>& type) {
    type.Fields<&MainMenuButton::screen>();
    type.Field("color", &MainMenuButton::baseColor);
    type.Fields<&MainMenuButton::badge>();
    type.Field("badgeNumber", &MainMenuButton::badgeNumber).MarkOptional();
    type.Field("note", &MainMenuButton::progressText).MarkOptional();
}

void MainMenuButton::OnStart() {
    const MenuEntry* entry = FindEntry(screen);
    if (entry && !entry->HasButtonOnHomeScreen()) return GetObject().SetActive(false);
    GetObject().Get<Button>()->clicked.Subscribe<&MainMenuButton::OnClicked>(this);
    StartRoutine(UpdateBadgeNextFrame());
}

/// Updates the badge in a later frame, because loading the saved progress would delay the first frame.
Routine MainMenuButton::UpdateBadgeNextFrame() {
    co_await GetWorld().YieldToNextFrame();
    UpdateBadge();
}

void MainMenuButton::UpdateBadge() {
    const int itemCount = MainMenu::NewItemCount(screen);
    badge->SetActive(itemCount > 0);
    if (badgeNumber) badgeNumber->SetContent(std::to_string(itemCount));
    MenuEntry* entry = progressText ? FindEntry(screen) : nullptr;
    const std::string progress = entry ? entry->ProgressText() : "";
    if (!progress.empty()) progressText->SetContent(progress);
}

void MainMenuButton::OnClicked() { MainMenu::Instance()->GoTo(screen); }

void MainMenuButton::Update() {
    const bool isPressed = GetObject().Get<Button>()->IsPressed();
    if (isPressed == std::exchange(wasPressed, isPressed)) return;
    isPressed ? MainMenu::Instance()->MainMenuButtonDown(baseColor) : MainMenu::Instance()->MainMenuButtonUp();
}

}  // namespace Corvane::KeldarFootball
