#include "game/menu/app/MainMenuTutorial.h"

#include "game/foundation/texts/Loc.h"

namespace Corvane::KeldarFootball {

namespace {

const ComponentRegistration<MainMenuTutorial> kMainMenuTutorial;

/// Hides the tip after a short delay, so that the second tap of a double tap doesn't hit the screen below.
Routine HideDelayed(MainMenuTutorial& tip) {
    constexpr float kDoubleTapTime = 0.25f;
    co_await RealSeconds(kDoubleTapTime);
    tip.Hide();
}

}  // namespace

void MainMenuTutorial::Describe(Type<MainMenuTutorial>& type) {
    type.Fields<&MainMenuTutorial::canvas, &MainMenuTutorial::bubble>();
}

void MainMenuTutorial::SetBubble(std::string_view locKey, float fontSize) {
    canvas->SetEnabled(true);
    bubble->SetFontSize(fontSize);
    bubble->Setup(Loc::Get(locKey), Vec2(0), PratciseBubbleDirection::Center,
                  {.centerText = true, .upperCase = false, .hotfix = true});
    bubble->Show();
    inputDelay.Begin();
}

void MainMenuTutorial::Hide() {
    bubble->DefaultState();
    canvas->SetEnabled(false);
}

void MainMenuTutorial::OnPointerClick(const PointerEvent&) {
    if (!inputDelay) return;
    inputDelay.Begin();  // prevents further taps from closing the next tip too
    bubble->DefaultState();
    StartRoutine(HideDelayed(*this));
}

}  // namespace Corvane::KeldarFootball
