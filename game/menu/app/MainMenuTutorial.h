#pragma once

#include "game/foundation/widgets/InputDelay.h"
#include "game/foundation/windows/GameWindow.h"
#include "game/foundation/windows/PratciseBubble.h"

namespace Corvane::KeldarFootball {

/// Shows a tip in a speech bubble when the player first opens a screen. A tap anywhere closes the tip, but only after
/// the player has had time to notice it.
class MainMenuTutorial : public Component, public ClickHandler {
public:
    static void Describe(Type<MainMenuTutorial>& type);

    void SetBubble(std::string_view locKey, float fontSize);
    void Hide();
    bool IsHidden() const { return !canvas->IsEnabled(); }

    void OnPointerClick(const PointerEvent&) override;

private:
    Routine FadeOut();

    Ref<Canvas> canvas;
    Ref<Object> shade;  ///< darkens the screen behind the bubble
    Ref<PratciseBubble> bubble;
    InputDelay inputDelay;  ///< restarted whenever the bubble opens or closes
};

}  // namespace Corvane::KeldarFootball
