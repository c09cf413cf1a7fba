#include "game/foundation/widgets/TopStrip.h"

#include "engine/ui/Graphic.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<TopStrip> kTopStrip;
}

float TopStrip::Height(const World& world) {
    constexpr float kDepth = 100;
    bool isAnyShown = false;
    world.ForEach<TopStrip>([&](const TopStrip& strip) {
        bool isShown = strip.IsActive();
        for (const Object* object = &strip.GetObject(); object && isShown; object = object->Parent()) {
            const auto* canvas = object->Get<Canvas>();
            isShown = !canvas || canvas->IsEnabled();
        }
        isAnyShown |= isShown;
    });
    return isAnyShown ? kDepth : 0;
}

}  // namespace Corvane::KeldarFootball
