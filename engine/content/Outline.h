#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Math.h"

namespace Corvane::Engine {

/// A short straight part of a contour.
struct OutlinePiece {
    Vec2 from, to;

    Vec2 At(float t) const { return glm::mix(from, to, t); }
    float Low() const { return std::min(from.y, to.y); }
};

/// A flat shape of closed contours. They may overlap, as the parts of a "Ç" do: what any of them fills is inside.
/// Contours that turn the other way cut holes.
class Outline {
public:
    void MoveTo(Vec2 point) { pen = point; }
    void LineTo(Vec2 point);
    void CurveTo(Vec2 control, Vec2 point);

    bool IsEmpty() const { return pieces.empty(); }
    /// The distance of every pixel from the border, row by row from y = 0: 128 on it, 255 when `spread` pixels inside,
    /// 0 as far outside.
    std::vector<uint8_t> Distances(int width, int height, float spread) const;

private:
    template <class Curve>
    void Add(float length, const Curve& curve);

    std::vector<OutlinePiece> pieces;
    Vec2 pen{0};
};

}  // namespace Corvane::Engine
