#pragma once

#include <array>

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::Engine {
struct Hit;
}

namespace Corvane::KeldarFootball {

/// Calculates which point on the pitch a line drawn on the screen is aimed at.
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

    /// Returns the screen position where the drawn line intersects the line through two world points, or empty if they
    /// don't intersect. If `ahead` is true, only intersections in the direction of the swipe count.
    std::optional<Vec2> ScreenSpaceIntersect(bool ahead, Vec3 p1, Vec3 p2) const;
    /// Like ScreenSpaceIntersect, but returns the world position on the plane through `p1`, or kNowhere if the lines
    /// don't intersect.
    Vec3 WorldSpaceIntersect(bool ahead, Vec3 p1, Vec3 p2, Vec3 planeNormal) const;
    static constexpr Vec3 kNowhere{0, -1000, 0};

    // ---- Target of a shot ----

    /// The frame of a goal. Corners 0 and 1 are on the ground, corner 2 is above 0, and corner 3 is above 1.
    struct Frame {
        std::array<Vec3, 4> corners;
        Vec3 planeNormal{-1, 0, 0};
    };
    struct AimPoint {
        Vec3 point{0};
        int intersectionCount = 0;  ///< number of intersections with the frame; if 0, `point` is only a fallback
    };
    /// Returns the point on a goal that the swipe is aimed at. For a slow swipe, this is where the drawn line enters
    /// the frame. For a quick one, it is midway between the points where the line enters and leaves the frame.
    AimPoint FindRefPoint(const Frame& frame, float swipeTime) const;
    /// Like FindRefPoint, but for free kicks and for frames on the touchlines. The result is between the points where
    /// the swipe crosses the ground line (if `share` is 0) and the crossbar (if `share` is 1).
    AimPoint FindFreeKickPoint(const Frame& frame, float share, bool ahead) const;
    /// Returns the height on the frame at which the swipe ends: 0 at the ground or below, 1 at the crossbar or above.
    float SwipeHeight(const Frame& frame) const;

private:
    const Camera& camera;
    Vec2 start, end, direction;
};

/// Casts a ray through a screen position. Returns the world position that it hits on the given layers, or empty if it
/// hits nothing.
std::optional<Vec3> RaycastFromScreen(Vec2 screen, uint32_t layers, Hit* found = nullptr);

/// Maps the duration of a swipe to a value from 0 (quick) to 1 (slow), which affects the flight of the ball.
float SwipeTimeNormalized(float seconds);

}  // namespace Corvane::KeldarFootball
