#pragma once

#include <array>

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::Engine {
struct Hit;
}

namespace Corvane::KeldarFootball {

/// Calculates the point on the pitch at which a line drawn on the screen is aimed. For a shot, the line is shifted so
/// that it starts at the ball. The target is the point where the shifted line crosses the frame of a goal.
class SwipeAim {
public:
    /// `start` and `end` are in screen pixels.
    SwipeAim(const Camera& camera, Vec2 start, Vec2 end)
        : camera(camera), start(start), end(end), direction(Normalized(end - start)) {}

    Vec2 Direction() const { return direction; }

    // ---- Intersections ----

    /// The screen position where the drawn line intersects the line through two world points, or empty if they don't
    /// intersect. If `onlyAhead` is true, only intersections in the direction of the swipe count.
    std::optional<Vec2> ScreenSpaceIntersect(bool onlyAhead, Vec3 lineStart, Vec3 lineEnd) const;
    /// Like ScreenSpaceIntersect, but returns the world position on the plane through `lineStart`, or kNoIntersection
    /// if the lines don't intersect.
    Vec3 WorldSpaceIntersect(bool onlyAhead, Vec3 lineStart, Vec3 lineEnd, Vec3 planeNormal) const;
    static constexpr Vec3 kNoIntersection{0, -1000, 0};

    // ---- Target of a shot ----

    /// The frame of a goal. Corners 0 and 1 are on the ground, corner 2 is above 0, and corner 3 is above 1.
    struct GoalFrame {
        std::array<Vec3, 4> corners;
        Vec3 planeNormal{-1, 0, 0};
    };
    struct AimPoint {
        Vec3 position{0};
        int intersectionCount = 0;  ///< number of intersections with the frame; if 0, `position` is only a fallback
    };
    /// The point on a goal that the swipe is aimed at. `swipeTime` goes from 0 (quick) to 1 (slow). A slow swipe is
    /// aimed at the point where the drawn line enters the frame, and a quick one midway between the points where the
    /// line enters and leaves the frame.
    AimPoint FindRefPoint(const GoalFrame& frame, float swipeTime) const;
    /// Like FindRefPoint, but for free kicks and for frames on the touchlines. Interpolates between the points where
    /// the swipe crosses the ground line (`heightFraction` = 0) and the crossbar (`heightFraction` = 1). If `onlyAhead`
    /// is true, only intersections in the direction of the swipe count.
    AimPoint FindFreeKickAimPoint(const GoalFrame& frame, float heightFraction, bool onlyAhead) const;
    /// The height on the frame at which the swipe ends: 0 at the ground or below, 1 at the crossbar or above.
    float SwipeEndHeight(const GoalFrame& frame) const;

private:
    const Camera& camera;
    Vec2 start, end, direction;
};

/// The world position where a ray through a screen position hits one of the given layers, or empty if it hits nothing.
/// Stores the details in `hit`, unless it is nullptr.
std::optional<Vec3> RaycastFromScreen(Vec2 screenPoint, uint32_t layers, Hit* hit = nullptr);

/// Maps the duration of a swipe to a value from 0 (quick) to 1 (slow), which affects the flight of the ball.
float SwipeTimeNormalized(float seconds);

}  // namespace Corvane::KeldarFootball
