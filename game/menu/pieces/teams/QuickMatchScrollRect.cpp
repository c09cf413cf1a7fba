#include "game/menu/pieces/teams/QuickMatchScrollRect.h"

#include "game/foundation/widgets/SmallWidgets.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<QuickMatchScrollRect> kQuickMatchScrollRect;
constexpr int kVertical = 1;
}  // namespace

void QuickMatchScrollRect::ScrollToView(const Object& item) {
    const Rect view = GetObject().GetLayoutRect()->LocalRect(), itemArea = TransformBoundsTo(&item, GetObject());
    const float above = std::max(itemArea.Max().y - view.Max().y, 0.0f),
                below = std::min(itemArea.min.y - view.min.y, 0.0f);
    const float from = NormalizedPosition().y;
    scrollAnimation = {from, Clamp01(from + NormalizeScrollDistance(*this, kVertical, above + below)), 0};
    SetVelocity(Vec2(0));
}

void QuickMatchScrollRect::OnBeginDrag(const PointerEvent& event) {
    ScrollView::OnBeginDrag(event);
    scrollAnimation.progress = 1;
}

void QuickMatchScrollRect::LateUpdate() {
    constexpr float kScrollSpeed = 8;
    if (scrollAnimation.progress < 1) {
        scrollAnimation.progress =
            std::min(scrollAnimation.progress + kScrollSpeed * GetWorld().clock.RealDeltaTime(), 1.0f);
        ScrollTo(Lerp(scrollAnimation.from, scrollAnimation.to, SmoothStep(scrollAnimation.progress)));
    }
    ScrollView::LateUpdate();
}

}  // namespace Corvane::KeldarFootball
