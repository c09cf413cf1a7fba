#include "game/foundation/widgets/TopStrip.h"

#include "engine/ui/Graphic.h"

namespace Corvane::KeldarFootball {

namespace {
const Register<TopStrip> kTopStrip;
}

void TopStrip::Describe(Type<TopStrip>& type) { type.Fields<&TopStrip::depth>(); }

float TopStrip::Depth(const World& world) {
    float deepest = 0;
    world.ForEach<TopStrip>([&](const TopStrip& strip) {
        bool isShown = strip.IsActive();
        for (const Object* at = &strip.GetObject(); at && isShown; at = at->Parent()) {
            const auto* canvas = at->Get<Canvas>();
            isShown = !canvas || canvas->IsEnabled();
        }
        if (isShown) deepest = std::max(deepest, strip.depth);
    });
    return deepest;
}

}  // namespace Corvane::KeldarFootball
