#include "game/menu/pieces/teams/QuickMatchScrollRect.h"

#include "game/foundation/widgets/SmallWidgets.h"

namespace Corvane::KeldarFootball {

namespace {
const Register<QuickMatchScrollRect> kQuickMatchScrollRect;
constexpr int kVertical = 1;
}  // namespace

void QuickMatchScrollRect::ScrollToView(const Object& item) {
    const Area view = GetObject().GetRect()->Local(), itemArea = TransformBoundsTo(&item, GetObject());
    const float above = std::max(itemArea.Max().y - view.Max().y, 0.0f),
                below = std::min(itemArea.min.y - view.min.y, 0.0f);
    const float from = Position().y;
    way = {from, Clamp01(from + NormalizeScrollDistance(*this, kVertical, above + below)), 0};
    SetVelocity(Vec2(0));
}

void QuickMatchScrollRect::OnBeginDrag(const PointerEvent& event) {
    ScrollView::OnBeginDrag(event);
    way.share = 1;
}

void QuickMatchScrollRect::LateStep() {
    constexpr float kScrollSpeed = 8;
    if (way.share < 1) {
        way.share = std::min(way.share + kScrollSpeed * GetWorld().clock.RealDelta(), 1.0f);
        ScrollTo(Lerp(way.from, way.to, SmoothStep(way.share)));
    }
    ScrollView::LateStep();
}

}  // namespace Corvane::KeldarFootball
