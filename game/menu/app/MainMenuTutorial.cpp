#include "game/menu/app/MainMenuTutorial.h"

#include "game/foundation/texts/Loc.h"

namespace Corvane::KeldarFootball {

namespace {

const Register<MainMenuTutorial> kMainMenuTutorial;

/// The screen below stays dark for a moment more: the second tap of a double tap isn't meant for it.
Routine TakeAway(MainMenuTutorial& tip) {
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
    noticed.Begin();  // more taps would take away the next tip, too
    bubble->DefaultState();
    StartRoutine(TakeAway(*this));
}

}  // namespace Corvane::KeldarFootball
