#pragma once

#include <array>

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::Engine {
struct Hit;
}

namespace Corvane::KeldarFootball {

/// A line drawn on the screen, and its intersections with objects on the pitch.
///
/// To aim a shot, the swipe is shifted so that it starts at the ball. The shot goes to the point where the shifted line
/// crosses the frame of a goal.
class SwipeAim {
public:
    /// `start` and `end` are in screen pixels.
    SwipeAim(const Camera& camera, Vec2 start, Vec2 end)
        : camera(camera), start(start), end(end), direction(Normalized(end - start)) {}

    Vec2 Direction() const { return direction; }

    // ---- Intersections ----

    /// The screen position where the drawn line intersects the line through two world points. With `ahead`, only
    /// intersections in the direction of the swipe count.
    std::optional<Vec2> ScreenSpaceIntersect(bool ahead, Vec3 p1, Vec3 p2) const;
    /// The same intersection as a world position on the plane through `p1`, or kNowhere if the lines don't intersect.
    Vec3 WorldSpaceIntersect(bool ahead, Vec3 p1, Vec3 p2, Vec3 planeNormal) const;
    static constexpr Vec3 kNowhere{0, -1000, 0};

    // ---- Target of a shot ----

    /// The frame of a goal. Corners 0 and 1 are on the ground, 2 is above 0 and 3 above 1.
    struct Frame {
        std::array<Vec3, 4> corners;
        Vec3 planeNormal{-1, 0, 0};
    };
    struct AimPoint {
        Vec3 point{0};
        int intersectionCount = 0;  ///< number of intersections with the frame; if 0, `point` is only a fallback
    };
    /// The point that a swipe aims at. A quick swipe aims midway between the points where it enters and leaves the
    /// frame, a slow one at the point where it enters.
    AimPoint FindRefPoint(const Frame& frame, float swipeTime) const;
    /// Like FindRefPoint, but for free kicks and for frames on the touchlines. `share` interpolates between the points
    /// where the swipe crosses the ground line (0) and the crossbar (1).
    AimPoint FindFreeKickPoint(const Frame& frame, float share, bool ahead) const;
    /// How high on a frame the swipe ends: 0 at the ground or below, 1 at the crossbar or above.
    float SwipeHeight(const Frame& frame) const;

private:
    const Camera& camera;
    Vec2 start, end, direction;
};

/// The world position hit by a ray from a screen position, or empty if it hits nothing on these layers.
std::optional<Vec3> RaycastFromScreen(Vec2 screen, uint32_t layers, Hit* found = nullptr);

/// Maps the duration of a swipe to a range from 0 (quick) to 1 (slow), which affects the shape of the shot.
float SwipeTimeNormalized(float seconds);

}  // namespace Corvane::KeldarFootball
