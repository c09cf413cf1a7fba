#include "game/menu/app/MainMenuTutorial.h"

#include "game/foundation/texts/Loc.h"
#include "game/foundation/widgets/ScaleFadeAnimation.h"

namespace Corvane::KeldarFootball {

namespace {

const ComponentRegistration<MainMenuTutorial> kMainMenuTutorial;

// The bubble fades quickly, because the text of the screen shows through while it is transparent.
constexpr ScaleFadeAnimation kTipFadeIn{.scaleRange = {0.94f, 1}, .alphaRange = {0, 1}, .duration = 0.1f};
constexpr ScaleFadeAnimation kTipFadeOut{.alphaRange = {1, 0}, .duration = 0.1f};
constexpr ScaleFadeAnimation kShadeFadeIn{.alphaRange = {0, 1}};
// The tip receives touches until the shade is gone. Otherwise, the second tap of a double tap would hit the screen
// below.
constexpr ScaleFadeAnimation kShadeFadeOut{.alphaRange = {1, 0}, .duration = 0.25f};

}  // namespace

void MainMenuTutorial::Describe(Type<MainMenuTutorial>& type) {
    type.Fields<&MainMenuTutorial::canvas, &MainMenuTutorial::shade, &MainMenuTutorial::bubble>();
}

void MainMenuTutorial::SetBubble(std::string_view locKey, float fontSize) {
    canvas->SetEnabled(true);
    bubble->SetFontSize(fontSize);
    bubble->Setup(Loc::Get(locKey), Vec2(0), PratciseBubbleDirection::Center,
                  {.centerText = true, .upperCase = false, .hotfix = true});
    bubble->Show();
    inputDelay.Begin();
    StartRoutine(PlayScaleFadeAnimation(shade, kShadeFadeIn));
    StartRoutine(PlayScaleFadeAnimation(&bubble->GetObject(), kTipFadeIn));
}

Routine MainMenuTutorial::FadeOut() {
    StartRoutine(PlayScaleFadeAnimation(&bubble->GetObject(), kTipFadeOut));
    co_await PlayScaleFadeAnimation(shade, kShadeFadeOut);
    Hide();
}

void MainMenuTutorial::Hide() {
    bubble->DefaultState();
    canvas->SetEnabled(false);
}

void MainMenuTutorial::OnPointerClick(const PointerEvent&) {
    if (!inputDelay) return;
    inputDelay.Begin();  // prevents further taps from closing the next tip too
    StartRoutine(FadeOut());
}

}  // namespace Corvane::KeldarFootball
