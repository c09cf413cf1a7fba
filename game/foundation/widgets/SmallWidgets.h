#pragma once

#include "engine/ui/Widgets.h"

namespace Corvane::KeldarFootball {

/// The play button of a map's info panel.
class CoinsButton : public Component {
public:
    static void Describe(Type<CoinsButton>& type);
    void SetState(bool interactable, std::string_view text, int fontSize);
    void SetInteractable(bool interactable);

private:
    Ref<Button> button;
    Ref<Panel> bg;
    std::string activeLook = "button gold", inactiveLook = "button blue";
    Color activeColor, inactiveColor;  ///< of its text
    Ref<Text> baseText;
    Ref<Object> coinsObj;
    std::vector<Ref<Graphic>> allImages;
};

/// Shows whether the player can go on by a golden button. If not, it is blue, and its words are quiet.
void ShowCanGoOn(Panel& button, bool canGoOn);

/// The upright box round an object's rectangle, as another object sees it.
Area TransformBoundsTo(const Object* source, const Object& target);
/// A distance in the view as a share of what can be scrolled; 0 when nothing can. Axis 0 is x, 1 is y.
float NormalizeScrollDistance(const ScrollView& view, int axis, float distance);
void ScrollToCenter(ScrollView& view, const Object& target, int axis);

}  // namespace Corvane::KeldarFootball
