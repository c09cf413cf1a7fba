#pragma once

#include "game/foundation/widgets/Noticed.h"
#include "game/foundation/windows/GameWindow.h"
#include "game/foundation/windows/PratciseBubble.h"

namespace Corvane::KeldarFootball {

/// The tip at the first visit of a screen: a bubble over the darkened menu. A tap anywhere takes it away, once it can
/// have been seen.
class MainMenuTutorial : public Component, public ClickHandler {
public:
    static void Describe(Type<MainMenuTutorial>& type);

    void SetBubble(std::string_view locKey, float fontSize);
    void Hide();
    bool IsHidden() const { return !canvas->IsEnabled(); }

    void OnPointerClick(const PointerEvent&) override;

private:
    Ref<Canvas> canvas;
    Ref<PratciseBubble> bubble;
    Noticed noticed;  ///< the bubble, or that it was tapped away
};

}  // namespace Corvane::KeldarFootball
