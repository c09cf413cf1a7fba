#include "game/foundation/widgets/TopStrip.h"

#include "engine/ui/Graphic.h"

namespace Corvane::KeldarFootball {

namespace {
const Register<TopStrip> kTopStrip;
}

bool TopStrip::IsShown(const World& world) {
    bool isShown = false;
    world.ForEach<TopStrip>([&](const TopStrip& strip) {
        const auto* canvas = strip.GetObject().GetInParents<Canvas>();
        isShown |= strip.IsActive() && canvas && canvas->IsEnabled();
    });
    return isShown;
}

}  // namespace Corvane::KeldarFootball
