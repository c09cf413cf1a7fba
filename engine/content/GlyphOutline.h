#pragma once

#include <cstdint>
#include <optional>
#include <utility>
#include <vector>

#include "engine/base/Math.h"

namespace Corvane::Engine {

/// A short, straight section of a contour.
struct LineSegment {
    Vec2 from, to;

    Vec2 At(float t) const { return glm::mix(from, to, t); }
    float LowestY() const { return std::min(from.y, to.y); }
};

/// A shape made of closed contours, which can overlap. Contours in the opposite direction cut holes.
///
/// FreeType can also compute distance fields, but it takes 25 times as long and leaves seams where contours overlap.
class GlyphOutline {
public:
    void MoveTo(Vec2 point) { penPosition = point; }
    void LineTo(Vec2 point) { segments.push_back({std::exchange(penPosition, point), point, {}}); }
    void CurveTo(Vec2 control, Vec2 point) { segments.push_back({std::exchange(penPosition, point), point, control}); }

    bool IsEmpty() const { return segments.empty(); }
    /// Computes a signed distance field, row by row from y = 0. The value is 128 on the border, 255 at `spread` pixels
    /// inside and 0 at `spread` pixels outside.
    std::vector<uint8_t> ComputeDistanceField(int width, int height, float spread) const;

private:
    struct Segment {
        Vec2 from, to;
        std::optional<Vec2> controlPoint;  ///< control point of a quadratic curve; empty for a straight line
    };
    std::vector<LineSegment> Flatten() const;

    std::vector<Segment> segments;
    Vec2 penPosition{0};
};

}  // namespace Corvane::Engine
