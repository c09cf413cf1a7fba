#pragma once

#include <vector>

#include "engine/scene/Type.h"

namespace Corvane::Engine {

/// A key of a curve, with the slopes at which it is reached and left.
struct CurveKey {
    float time = 0, value = 0, slopeIn = 0, slopeOut = 0;
    static void Describe(Type<CurveKey>& type);
};

/// A smooth line through keys, cubic between them and level outside.
class Curve {
public:
    static void Describe(Type<Curve>& type);
    Curve() = default;
    explicit Curve(std::vector<CurveKey> keys) : keys(std::move(keys)) {}
    /// Straight lines through points.
    static Curve Linear(std::initializer_list<Vec2> points);
    /// Level at both ends.
    static Curve EaseInOut(float fromTime, float fromValue, float toTime, float toValue);

    float At(float time) const;
    const std::vector<CurveKey>& Keys() const { return keys; }
    float Length() const { return keys.empty() ? 0 : keys.back().time; }

private:
    std::vector<CurveKey> keys;
};

}  // namespace Corvane::Engine
