#pragma once

#include <span>
#include <vector>

#include "engine/scene/Type.h"

namespace Corvane::Engine {

/// A key of a curve, with the slopes at which it is reached and left. An endless slope holds the value before it.
struct CurveKey {
    float time = 0, value = 0, slopeIn = 0, slopeOut = 0;
};

/// A smooth line through keys, cubic between them and level outside.
class Curve {
public:
    Curve() = default;
    explicit Curve(std::vector<CurveKey> keys) : keys(std::move(keys)) {}
    /// Through points of time and value: level at both ends, and never above or below the points beside it.
    static Curve Smooth(std::span<const Vec2> points);
    /// Straight lines through points.
    static Curve Linear(std::span<const Vec2> points);
    static Curve Linear(std::initializer_list<Vec2> points) { return Linear(std::span(points.begin(), points.size())); }
    /// Keeps each value until the next point.
    static Curve Steps(std::span<const Vec2> points);

    float At(float time) const;
    const std::vector<CurveKey>& Keys() const { return keys; }
    bool IsEmpty() const { return keys.empty(); }
    float Length() const { return keys.empty() ? 0 : keys.back().time; }

private:
    std::vector<CurveKey> keys;
};

/// In content: a smooth curve is a list of points, [[0, 0], [0.3, 1.1], [1, 1]]; a point may give both its slopes as
/// well, [time, value, in, out]. { "linear": [[0, 0], [1, 5]] } is straight, { "steps": … } jumps, a number is the same
/// always.
template <>
struct Codec<Curve> {
    static void Read(const Json& json, Curve& value, Reader& reader);
    static void Write(const Curve& value, Json& json);
};

}  // namespace Corvane::Engine
