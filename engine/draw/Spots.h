#pragma once

#include <vector>

#include "engine/draw/RenderView.h"

namespace Corvane::Engine {

/// A round patch with a soft edge.
struct Spot {
    Vec3 center, right, up;   ///< right and up are its half axes
    Color color;              ///< alpha is the opacity in the middle
    bool isAdditive = false;  ///< adds light instead of covering the background
};

/// Base class of components that draw spots, i.e. round patches with a soft edge. All spots in a view share one draw
/// call.
class SpotPainter : public Component {
public:
    static void Describe(Type<SpotPainter>&) {}
    virtual void Paint(const RenderView& view, std::vector<Spot>& decals) const = 0;
};

}  // namespace Corvane::Engine
