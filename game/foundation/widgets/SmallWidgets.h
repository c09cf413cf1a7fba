#pragma once

#include "engine/ui/Widgets.h"

namespace Corvane::KeldarFootball {

/// The play button in the info panel of a map, such as the training map or a cup.
class CoinsButton : public Component {
public:
    static void Describe(Type<CoinsButton>& type);
    void SetState(bool interactable, std::string_view text, int fontSize);
    void SetInteractable(bool interactable);

private:
    Ref<Button> button;
    Ref<Panel> bg;
    std::string activeStyle = "button gold", inactiveStyle = "button blue";
    Color activeColor, inactiveColor;  ///< colours of the text
    Ref<Text> baseText;
    Ref<Object> coinsObj;
    std::vector<Ref<Graphic>> allImages;
};

/// Gives the button `activeStyle` if the player can continue. Otherwise makes it blue, with a muted label colour.
void StyleContinueButton(Panel& button, bool canContinue, std::string_view activeStyle);

/// The axis-aligned bounding box of `source` in the local space of `target`.
Rect TransformBoundsTo(const Object* source, const Object& target);
/// Converts a scroll distance to a fraction of the scrollable range, or returns 0 if the view can't scroll. `axis` is 0
/// for x and 1 for y.
float NormalizeScrollDistance(const ScrollView& view, int axis, float distance);
void ScrollToCenter(ScrollView& view, const Object& target, int axis);

}  // namespace Corvane::KeldarFootball
