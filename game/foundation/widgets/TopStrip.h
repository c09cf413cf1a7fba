#pragma once

#include "engine/scene/World.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Marks an object at the top edge of the screen, so that banners that slide in from the top stay below it.
class TopStrip : public Component {
public:
    static void Describe(Type<TopStrip>&) {}
    /// The height of the strip at the top, in layout units; 0 if no such object is visible.
    static float Height(const World& world);
};

}  // namespace Corvane::KeldarFootball
