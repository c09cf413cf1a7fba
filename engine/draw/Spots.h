#pragma once

#include <vector>

#include "engine/draw/View.h"

namespace Corvane::Engine {

/// A round patch with a soft edge.
struct Spot {
    Vec3 center, right, up;  ///< its two half axes
    Color color;             ///< its opacity says how strong it is in the middle
    bool glows = false;      ///< adds light instead of covering what lies behind
};

/// Says where there are spots whenever a picture is drawn. All of a picture are drawn at once.
class SpotPainter : public Component {
public:
    static void Describe(Type<SpotPainter>&) {}
    virtual void Paint(const View& view, std::vector<Spot>& spots) const = 0;
};

}  // namespace Corvane::Engine
