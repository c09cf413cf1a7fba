#include "engine/ui/SafeArea.h"

#include "engine/scene/Camera.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"

namespace Corvane::Engine {

namespace {
const Register<SafeArea> kSafeArea;

/// What is covered, in layout units: left, bottom, right, top.
Vec4 Covered(const Object& parent) {
    const Screen& screen = parent.GetWorld().Use<Screen>();
    if (screen.insets == Vec4(0)) return Vec4(0);
    const Canvas* canvas = parent.GetInParents<Canvas>();
    if (!canvas || canvas->Root().place == CanvasPlace::World || parent.GetInParents<SafeArea>()) return Vec4(0);
    const Vec2 unitsPerPixel = canvas->Root().GetObject().GetRect()->Size() / glm::max(screen.size, Vec2(1));
    return screen.insets * Vec4(unitsPerPixel, unitsPerPixel);
}
}  // namespace

void SafeArea::Describe(Type<SafeArea>& type) { type.UpdateOrder(-100); }

void SafeArea::Fit() {
    const Object* parent = GetObject().Parent();
    if (!parent) return;
    const Vec4 now = Covered(*parent);
    if (now == covered) return;
    covered = now;
    Rect& rect = GetObject().AddRect();
    rect.SetAnchors({0, 0}, {1, 1});
    rect.SetOffsets(Vec2(covered), {-covered.z, -covered.w});
}

}  // namespace Corvane::Engine
