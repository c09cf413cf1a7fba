#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// The physical properties of a ball.
struct BallPhysicsProperties {
    static void Describe(Type<BallPhysicsProperties>& type);

    float bounceYThreshold = 1.5f;  ///< vertical speed below which the ball stops bouncing
    float drag = 0.25f;             ///< in the air
    float slipDrag = 1;             ///< on the grass, while the ball slides
    float rollDrag = 0.14f;
    float maxRollingSpeed = 15;  ///< above this speed, a ball on the ground slides
    float restitutionKoef = 0.68f;
    float upwardSpeedWhileSliding = 0;  ///< makes a bouncy ball hop instead of slide; 0 for a normal ball
    float stopSqrMag = 0.15f;           ///< squared speed below which the ball stops
    int maxIterations = 0;              ///< maximum number of simulated steps; 0 for no limit
    float timeStep = 0.0133f;
    float gravityY = -9.81f;
    float shotMult = 1.25f, passMult = 1;  ///< speed multipliers; they don't change the trajectory
};

/// Geometry functions, and the physics of the ball.
namespace FootballMath {

// ---- Geometry ----

/// The intersection of a line and a plane, or nullopt if they are parallel. If the line lies in the plane, returns
/// `planePoint`.
std::optional<Vec3> LinePlaneIntersection(Vec3 linePoint, Vec3 lineVec, Vec3 planeNormal, Vec3 planePoint);
/// The intersection of two infinite lines, or nullopt if they don't intersect.
std::optional<Vec3> LineLineIntersection(Vec3 linePoint1, Vec3 lineVec1, Vec3 linePoint2, Vec3 lineVec2);
/// The closest point on the infinite line through `from` and `to`.
Vec3 ClosestPointOnLine(Vec3 point, Vec3 from, Vec3 to);
/// The position of a point relative to a ray, used to check whether a footballer blocks the path of the ball.
struct RayOffset {
    float distanceAlongRay = 0, distanceFromRay = 0;
};
/// `direction` must be normalised.
RayOffset OffsetFromRay(Vec3 point, Vec3 from, Vec3 direction);
/// The closest points of two infinite lines, or nullopt if the lines are parallel.
std::optional<std::pair<Vec3, Vec3>> ClosestPointsOnTwoLines(Vec3 linePoint1, Vec3 lineVec1, Vec3 linePoint2,
                                                             Vec3 lineVec2);
std::optional<std::pair<Vec2, Vec2>> CircleCircleIntersection(Vec2 center1, float radius1, Vec2 center2, float radius2);
/// The two points where an infinite line crosses a circle on the ground. The first one is further in the direction of
/// `to`. Returns nullopt if the line misses the circle or only touches it.
std::optional<std::pair<Vec3, Vec3>> LineCircleIntersection(Vec2 center, float radius, Vec3 from, Vec3 to);
/// The closest point on a line segment, or nullopt if `point` is within 1 unit of it.
std::optional<Vec3> GetClosestPointOnFiniteLine(Vec3 point, Vec3 lineStart, Vec3 lineEnd);
/// The direction in which to run to intercept a moving target, or nullopt if the interceptor is too slow. The result
/// isn't normalised.
std::optional<Vec3> CalculateInterceptCourse(Vec3 targetPosition, Vec3 targetSpeed, Vec3 interceptorPosition,
                                             float interceptorSpeed);
/// The angle from one direction to another around the up axis, in degrees. Positive angles turn right.
float SignedAngle(Vec3 from, Vec3 to);

/// The point at which the line segment from v0 to v1 descends through `height`. If there is none, returns v0 if it is
/// below `height`, otherwise v1.
Vec3 PriesecnikY(Vec3 v0, Vec3 v1, float height);
/// The point at which the line segment from v0 to v1 crosses the plane at `x` towards -x, or nullopt if there is none.
std::optional<Vec3> PriesecnikX(Vec3 v0, Vec3 v1, float x);

// ---- Flight ----

/// Scales gravity so that a ball keeps its trajectory if its speed is multiplied by `mult`.
constexpr float GravityWithMult(float gravity, float mult) { return mult * mult * gravity; }
Vec3 QDrag(Vec3 velocity, float drag, float seconds);
Vec3 PhysicsStep(Vec3 velocity, float gravity, float drag, float seconds, bool inAir);
/// The velocity after a bounce. `restitution` is the fraction of each component that remains.
Vec3 ApplyRestitution(Vec3 velocity, Vec3 normal, Vec3 restitution);
inline Vec3 ApplyRestitution(Vec3 velocity, Vec3 normal, float restitution) {
    return ApplyRestitution(velocity, normal, Vec3(restitution));
}

struct Landing {
    Vec3 position{0};
    float maxY = 0;
    float time = 0;
};
/// Simulates a flight, and returns where the ball lands.
Landing KamDopadne(Vec3 position, Vec3 velocity, const BallPhysicsProperties& ball);
/// The launch velocity of a kick that reaches the target at the given elevation (in degrees), ignoring air drag. Zero
/// if the target can't be reached.
Vec3 DajSem(Vec3 position, Vec3 target, float elevation, const BallPhysicsProperties& ball);
/// Like DajSem, but takes air drag into account. Usually accurate to 3 % of the distance.
Vec3 NajdiVelocity(Vec3 position, Vec3 target, float elevation, const BallPhysicsProperties& ball);

}  // namespace FootballMath

}  // namespace Corvane::KeldarFootball
