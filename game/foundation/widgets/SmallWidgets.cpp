#include "game/foundation/widgets/SmallWidgets.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<CoinsButton> kCoinsButton;
constexpr Color kInactiveTint = Color::FromHex(0xc8c8c8);
}  // namespace

void CoinsButton::Describe(Type<CoinsButton>& type) {
    type.Fields<&CoinsButton::button>();
    type.Field("background", &CoinsButton::bg);
    type.Fields<&CoinsButton::activeStyle, &CoinsButton::inactiveStyle, &CoinsButton::activeColor,
                &CoinsButton::inactiveColor>();
    type.Field("text", &CoinsButton::baseText);
    type.Field("coins", &CoinsButton::coinsObj).MarkOptional();
    type.Field("images", &CoinsButton::allImages);
}

void CoinsButton::SetState(bool interactable, std::string_view text, int fontSize) {
    button->SetInteractable(interactable);
    if (coinsObj) coinsObj->SetActive(false);
    bg->SetStyleName(interactable ? activeStyle : inactiveStyle);
    baseText->SetEnabled(true);
    baseText->SetContent(text);
    baseText->size = float(fontSize);
    baseText->color = interactable ? activeColor : inactiveColor;
}

void CoinsButton::SetInteractable(bool interactable) {
    for (const Ref<Graphic>& image : allImages) image->color = interactable ? Color() : kInactiveTint;
}

void StyleContinueButton(Panel& button, bool canContinue, std::string_view activeStyle) {
    constexpr Color kDark = Color::FromHex(0x3a2200), kWhite{1, 1, 1, 1}, kMuted = Color::FromHex(0x9db6d6);
    const Color activeColor = activeStyle == "button gold" ? kDark : kWhite;
    button.SetStyleName(std::string(canContinue ? activeStyle : "button blue"));
    button.GetObject().Find("Label")->Get<Text>()->color = canContinue ? activeColor : kMuted;
}

// ---- Layout ----

Rect TransformBoundsTo(const Object* source, const Object& target) {
    if (!source || !source->GetLayoutRect()) return {};
    Vec2 min(1e9f), max(-1e9f);
    for (const Vec3& corner : source->GetLayoutRect()->WorldCorners()) {
        const Vec2 local(target.PointToLocal(corner));
        min = glm::min(min, local);
        max = glm::max(max, local);
    }
    return {min, max - min};
}

float NormalizeScrollDistance(const ScrollView& view, int axis, float distance) {
    const Object& window = view.GetObject();
    const float scrollRange =
        TransformBoundsTo(view.ContentObject(), window).size[axis] - window.GetLayoutRect()->Size()[axis];
    return std::abs(scrollRange) < 0.001f ? 0 : distance / scrollRange;
}

void ScrollToCenter(ScrollView& view, const Object& target, int axis) {
    axis = axis == 0 ? 0 : 1;
    const Object& window = view.GetObject();
    const float distance =
        window.GetLayoutRect()->LocalRect().Center()[axis] - TransformBoundsTo(&target, window).Center()[axis];
    Vec2 position = view.NormalizedPosition();
    position[axis] = Clamp01(position[axis] - NormalizeScrollDistance(view, axis, distance));
    view.SetNormalizedPosition(position);
}

}  // namespace Corvane::KeldarFootball
