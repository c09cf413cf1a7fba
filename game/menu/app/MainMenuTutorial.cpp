#include "game/menu/app/MainMenuTutorial.h"

#include "game/foundation/texts/Loc.h"

namespace Corvane::KeldarFootball {

namespace {

const Register<MainMenuTutorial> kMainMenuTutorial;

/// Keeps the screen below covered for another moment, so that the second tap of a double tap doesn't hit it.
Routine HideDelayed(MainMenuTutorial& tip) {
    constexpr float kDoubleTap = 0.25f;
    co_await RealSeconds(kDoubleTap);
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
    noticed.Begin();
}

void MainMenuTutorial::Hide() {
    bubble->DefaultState();
    canvas->SetEnabled(false);
}

void MainMenuTutorial::OnPointerClick(const PointerEvent&) {
    if (!noticed) return;
    noticed.Begin();  // otherwise further taps would also close the next tip
    bubble->DefaultState();
    StartRoutine(HideDelayed(*this));
}

}  // namespace Corvane::KeldarFootball
