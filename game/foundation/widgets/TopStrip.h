#pragma once

#include "engine/scene/World.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Marks an object at the top edge of the screen, so that banners appear below it.
class TopStrip : public Component {
public:
    static void Describe(Type<TopStrip>&) {}
    /// How much space banners must leave free at the top of the screen, in layout units. 0 if no TopStrip is visible.
    static float Height(const World& world);
};

}  // namespace Corvane::KeldarFootball
