#include "game/debug/thumbs/Sight.h"

#include "engine/scene/Camera.h"
#include "engine/ui/Canvas.h"

namespace Corvane::KeldarFootball {

bool IsShown(const Object& object) {
    const Canvas* canvas = nullptr;
    for (const Object* ancestor = &object; ancestor; ancestor = ancestor->Parent()) {
        const Group* group = ancestor->Get<Group>();
        if (group && group->IsActive() && group->alpha <= 0) return false;
        if (const Canvas* outer = ancestor->Get<Canvas>()) canvas = outer;
        if (canvas && !canvas->IsActive()) return false;
    }
    return canvas && object.IsActive();
}

Rect VisibleArea(const Object& object) {
    if (!object.GetLayoutRect() || !IsShown(object)) return {};
    return Intersection(VisibleScreenBounds(object), object.GetWorld().GetService<Screen>().SafeArea());
}

}  // namespace Corvane::KeldarFootball
