#pragma once

#include <vector>

#include "engine/draw/RenderView.h"

namespace Corvane::Engine {

/// A round patch with a soft edge.
struct Decal {
    Vec3 center, right, up;   ///< right and up are its half axes
    Color color;              ///< alpha is the opacity in the middle
    bool isAdditive = false;  ///< adds light instead of covering the background
};

/// Base class of components that draw decals. All decals in a view share one draw call.
class DecalPainter : public Component {
public:
    static void Describe(Type<DecalPainter>&) {}
    virtual void Paint(const RenderView& view, std::vector<Decal>& decals) const = 0;
};

}  // namespace Corvane::Engine
