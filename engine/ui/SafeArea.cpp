#include "engine/ui/SafeArea.h"

#include "engine/scene/Camera.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"

namespace Corvane::Engine {

namespace {
const ComponentRegistration<SafeArea> kSafeArea;

/// The screen insets (left, bottom, right, top) in layout units.
Vec4 CoveredMargins(const Object& parent) {
    const Screen& screen = parent.GetWorld().GetService<Screen>();
    if (screen.insets == Vec4(0)) return Vec4(0);
    const Canvas* canvas = parent.GetInParents<Canvas>();
    if (!canvas || canvas->RootCanvas().space == CanvasSpace::World || parent.GetInParents<SafeArea>()) return Vec4(0);
    const Vec2 unitsPerPixel =
        canvas->RootCanvas().GetObject().GetLayoutRect()->Size() / glm::max(screen.size, Vec2(1));
    return screen.insets * Vec4(unitsPerPixel, unitsPerPixel);
}

/// The scale factor, at most 1, that limits the size of a layout unit to `largestUnit` points.
float ScaleFor(const Object& parent, float largestUnit) {
    const float pixelsPerPoint = parent.GetWorld().GetService<DisplayScale>().pixelsPerPoint;
    const Canvas* canvas = parent.GetInParents<Canvas>();
    if (largestUnit <= 0 || pixelsPerPoint <= 0 || !canvas) return 1;
    return std::min(largestUnit * pixelsPerPoint / canvas->ScaleFactor(), 1.0f);
}
}  // namespace

void SafeArea::Describe(Type<SafeArea>& type) {
    type.SetUpdateOrder(-100);  // before components that use positions on the screen
    type.Fields<&SafeArea::maxUnitSize>();
}

void SafeArea::Fit() {
    const Object* parent = GetObject().Parent();
    if (!parent) return;
    LayoutRect& rect = GetObject().AddLayoutRect();
    Vec4 newMargins = CoveredMargins(*parent);
    const float scale = ScaleFor(*parent, maxUnitSize);
    if (scale < 1) {  // layout units become smaller, so more of them fit into the same area
        const Vec2 extraSize =
            (parent->GetLayoutRect()->Size() - Vec2(newMargins) - Vec2(newMargins.z, newMargins.w)) * (1 / scale - 1);
        newMargins -= Vec4(extraSize * rect.Pivot(), extraSize * (Vec2(1) - rect.Pivot()));
    }
    if (newMargins == margins) return;
    margins = newMargins;
    rect.SetAnchors({0, 0}, {1, 1});
    rect.SetOffsets(Vec2(margins), {-margins.z, -margins.w});
    if (maxUnitSize > 0) GetObject().SetLocalScale(Vec3(scale));
}

}  // namespace Corvane::Engine
