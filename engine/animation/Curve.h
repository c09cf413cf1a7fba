#pragma once

#include <span>
#include <vector>

#include "engine/scene/Type.h"

namespace Corvane::Engine {

/// A keyframe of a curve, with its incoming and outgoing slopes. An infinite slope creates a step: the curve keeps the
/// first key's value until the next key.
struct CurveKey {
    float time = 0, value = 0, slopeIn = 0, slopeOut = 0;
};

/// A cubic Hermite spline. It is constant before the first key and after the last.
class Curve {
public:
    Curve() = default;
    explicit Curve(std::vector<CurveKey> keys) : keys(std::move(keys)) {}
    /// Creates a smooth curve through (time, value) points. The curve is flat at both ends and never overshoots.
    static Curve Smooth(std::span<const Vec2> points);
    /// Creates a curve that interpolates linearly between points.
    static Curve Linear(std::span<const Vec2> points);
    static Curve Linear(std::initializer_list<Vec2> points) { return Linear(std::span(points.begin(), points.size())); }
    /// Creates a step function that holds each value until the next point.
    static Curve Stepped(std::span<const Vec2> points);

    float Evaluate(float time) const;
    const std::vector<CurveKey>& Keys() const { return keys; }
    bool IsEmpty() const { return keys.empty(); }
    float EndTime() const { return keys.empty() ? 0 : keys.back().time; }

private:
    std::vector<CurveKey> keys;
};

/// JSON format of a curve: a list of points is a smooth curve, e.g. [[0, 0], [0.3, 1.1], [1, 1]]. A point can also
/// specify its slopes: [time, value, in, out]. { "linear": [[0, 0], [1, 5]] } interpolates linearly, { "steps": … }
/// holds each value until the next point, and a single number is a constant.
template <>
struct Codec<Curve> {
    static void Read(const Json& json, Curve& value, JsonReadContext& context);
    static void Write(const Curve& value, Json& json);
};

}  // namespace Corvane::Engine
