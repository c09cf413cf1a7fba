#include "game/pitch/flight/FootballMath.h"

namespace Corvane::KeldarFootball {

void BallPhysicsProperties::Describe(Type<BallPhysicsProperties>& type) {
    type.Fields<&BallPhysicsProperties::bounceYThreshold, &BallPhysicsProperties::drag,
                &BallPhysicsProperties::slipDrag, &BallPhysicsProperties::rollDrag,
                &BallPhysicsProperties::maxRollingSpeed, &BallPhysicsProperties::restitutionKoef,
                &BallPhysicsProperties::stopSqrMag, &BallPhysicsProperties::shotMult,
                &BallPhysicsProperties::passMult>();
}

namespace FootballMath {

// ---- Geometry ----

std::optional<Vec3> LinePlaneIntersection(Vec3 linePoint, Vec3 lineVec, Vec3 planeNormal, Vec3 planePoint) {
    const float slope = glm::dot(lineVec, planeNormal);
    const float gap = glm::dot(planePoint - linePoint, planeNormal);
    if (slope != 0) return linePoint + lineVec * (gap / slope);
    if (gap != 0) return std::nullopt;
    return planePoint;
}

std::optional<Vec3> LineLineIntersection(Vec3 linePoint1, Vec3 lineVec1, Vec3 linePoint2, Vec3 lineVec2) {
    constexpr float kTolerance = 1e-4f;
    const Vec3 across = glm::cross(lineVec1, lineVec2);
    const Vec3 between = linePoint2 - linePoint1;
    const float squared = glm::dot(across, across);
    if (std::abs(glm::dot(between, across)) >= kTolerance || squared <= kTolerance) return std::nullopt;
    return linePoint1 + lineVec1 * (glm::dot(glm::cross(between, lineVec2), across) / squared);
}

Vec3 ClosestPointOnLine(Vec3 point, Vec3 from, Vec3 to) {
    const Vec3 direction = to - from;
    const float squared = glm::dot(direction, direction);
    if (squared < std::numeric_limits<float>::min()) return from;
    return from + direction * (glm::dot(point - from, direction) / squared);
}

RayOffset OffsetFromRay(Vec3 point, Vec3 from, Vec3 direction) {
    const float ahead = glm::dot(point - from, direction);
    return {ahead, glm::distance(point, from + direction * ahead)};
}

std::optional<std::pair<Vec3, Vec3>> ClosestPointsOnTwoLines(Vec3 linePoint1, Vec3 lineVec1, Vec3 linePoint2,
                                                             Vec3 lineVec2) {
    const float a = glm::dot(lineVec1, lineVec1), b = glm::dot(lineVec1, lineVec2), e = glm::dot(lineVec2, lineVec2);
    const float determinant = a * e - b * b;
    if (determinant == 0) return std::nullopt;
    const Vec3 between = linePoint1 - linePoint2;
    const float c = glm::dot(lineVec1, between), f = glm::dot(lineVec2, between);
    return std::pair(linePoint1 + lineVec1 * ((b * f - c * e) / determinant),
                     linePoint2 + lineVec2 * ((a * f - c * b) / determinant));
}

std::optional<std::pair<Vec2, Vec2>> CircleCircleIntersection(Vec2 center1, float radius1, Vec2 center2,
                                                              float radius2) {
    const Vec2 between = center2 - center1;
    const float distance = glm::length(between);
    if (radius1 <= 0 || radius2 <= 0 || distance == 0) return std::nullopt;
    const float along = (radius1 * radius1 - radius2 * radius2 + distance * distance) / (2 * distance);
    const float squaredAside = radius1 * radius1 - along * along;
    if (squaredAside <= 0) return std::nullopt;
    const Vec2 direction = between / distance;
    const Vec2 middle = center1 + direction * along;
    const Vec2 aside = Vec2(-direction.y, direction.x) * std::sqrt(squaredAside);
    return std::pair(middle + aside, middle - aside);
}

std::optional<std::pair<Vec3, Vec3>> LineCircleIntersection(Vec2 center, float radius, Vec3 from, Vec3 to) {
    const Vec2 start{from.x, from.z}, direction{to.x - from.x, to.z - from.z};
    const float a = glm::dot(direction, direction);
    if (a <= 1e-7f) return std::nullopt;
    const float b = 2 * glm::dot(start - center, direction);
    const float c = glm::dot(start - center, start - center) - radius * radius;
    const float determinant = b * b - 4 * a * c;
    if (determinant <= 0) return std::nullopt;
    const auto at = [&](float root) {
        const Vec2 point = start + direction * ((-b + root) / (2 * a));
        return Vec3(point.x, 0, point.y);
    };
    return std::pair(at(std::sqrt(determinant)), at(-std::sqrt(determinant)));
}

std::optional<Vec3> GetClosestPointOnFiniteLine(Vec3 point, Vec3 lineStart, Vec3 lineEnd) {
    const Vec3 direction = Normalized(lineEnd - lineStart);
    const float length = glm::distance(lineStart, lineEnd);
    const Vec3 closest = lineStart + direction * std::clamp(glm::dot(point - lineStart, direction), 0.0f, length);
    if (glm::distance(closest, point) < 1) return std::nullopt;
    return closest;
}

std::optional<Vec3> CalculateInterceptCourse(Vec3 targetPosition, Vec3 targetSpeed, Vec3 interceptorPosition,
                                             float interceptorSpeed) {
    const Vec3 offset = targetPosition - interceptorPosition;
    const float squared = glm::dot(offset, offset);
    const float dot = glm::dot(offset, targetSpeed);
    const float discriminant =
        dot * dot - (glm::dot(targetSpeed, targetSpeed) - interceptorSpeed * interceptorSpeed) * squared;
    if (squared <= 0 || discriminant < 0.1f) return std::nullopt;
    const float larger = (std::sqrt(discriminant) - dot) / squared;
    if (larger < 1e-4f) return std::nullopt;
    return targetSpeed + offset * larger;
}

float SignedAngle(Vec3 from, Vec3 to) {
    const float angle = AngleBetween(from, to);
    return glm::dot(kUp, glm::cross(from, to)) < 0 ? -angle : angle;
}

Vec3 PriesecnikY(Vec3 v0, Vec3 v1, float height) {
    if (v0.y > height && v1.y < height) return Lerp(v0, v1, (v0.y - height) / (v0.y - v1.y));
    return v0.y < height ? v0 : v1;
}

std::optional<Vec3> PriesecnikX(Vec3 v0, Vec3 v1, float x) {
    if (v0.x <= x || v1.x >= x) return std::nullopt;
    return Lerp(v0, v1, (v0.x - x) / (v0.x - v1.x));
}

// ---- Flight ----

Vec3 QDrag(Vec3 velocity, float drag, float seconds) {
    constexpr float kAirDensity = 1.225f, kRadius = 0.125f, kCrossSection = kPi * kRadius * kRadius;
    return velocity - velocity * (glm::length(velocity) * kAirDensity * drag * kCrossSection * 0.5f * seconds);
}

Vec3 PhysicsStep(Vec3 velocity, float gravity, float drag, float seconds, bool inAir) {
    if (drag > 0) velocity = inAir ? QDrag(velocity, drag, seconds) : velocity * (1 - drag * seconds);
    velocity.y += gravity * seconds;
    return velocity;
}

Vec3 ApplyRestitution(Vec3 velocity, Vec3 normal, Vec3 restitution) {
    return glm::reflect(velocity, normal) * restitution;
}

Landing KamDopadne(Vec3 position, Vec3 velocity, const BallPhysicsProperties& ball) {
    constexpr int kMaxSteps = 1000;
    Landing landing{position, position.y, 0};
    for (int step = 0; step < kMaxSteps; ++step) {
        velocity = PhysicsStep(velocity, ball.gravityY, ball.drag, ball.timeStep, true);
        const Vec3 next = position + velocity * ball.timeStep;
        landing.maxY = std::max(landing.maxY, next.y);
        landing.time += ball.timeStep;
        landing.position = PriesecnikY(position, next, 0);
        if (next.y < 0) break;
        position = next;
    }
    return landing;
}

Vec3 DajSem(Vec3 position, Vec3 target, float elevation, const BallPhysicsProperties& ball) {
    const Vec3 offset = Flat(target - position);
    const float distance = glm::length(offset);
    const float drop = std::max(position.y - target.y, 0.0f) + distance * std::tan(Radians(elevation));
    if (drop <= 0) return kZero;
    const float horizontalSpeed = std::sqrt(distance * distance * std::abs(ball.gravityY) / 2 / drop);
    return Normalized(offset) * horizontalSpeed + kUp * (horizontalSpeed * std::tan(Radians(elevation)));
}

Vec3 NajdiVelocity(Vec3 position, Vec3 target, float elevation, const BallPhysicsProperties& ball) {
    constexpr int kMaxAttempts = 9;
    constexpr float kTolerance = 0.03f;
    const float distance = glm::distance(position, target);
    if (distance <= 0) return kZero;

    const Vec3 withoutDrag = DajSem(position, target, elevation, ball);
    float factor = 1, step = 0.1f, lastFactor = factor;
    for (int count = 0; count < kMaxAttempts; ++count) {
        lastFactor = factor;
        const Vec3 landing = KamDopadne(position, withoutDrag * factor, ball).position;
        if (glm::distance(target, landing) < distance * kTolerance) break;
        if (glm::distance(landing, position) > distance) {
            step /= 2;
            factor -= step;
        } else {
            factor += step;
        }
    }
    return withoutDrag * lastFactor;
}

}  // namespace FootballMath

}  // namespace Corvane::KeldarFootball
