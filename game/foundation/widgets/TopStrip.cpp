#include "game/foundation/widgets/TopStrip.h"

#include "engine/ui/Graphic.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<TopStrip> kTopStrip;
}

void TopStrip::Describe(Type<TopStrip>& type) { type.Fields<&TopStrip::title>(); }

const Object* TopStrip::VisibleTitle(const World& world) {
    const Object* visibleTitle = nullptr;
    world.ForEach<TopStrip>([&](const TopStrip& strip) {
        bool isShown = strip.IsActive();
        for (const Object* object = &strip.GetObject(); object && isShown; object = object->Parent()) {
            const auto* canvas = object->Get<Canvas>();
            isShown = !canvas || canvas->IsEnabled();
        }
        if (isShown) visibleTitle = strip.title.Get();
    });
    return visibleTitle;
}

}  // namespace Corvane::KeldarFootball
