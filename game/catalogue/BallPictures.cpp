// Procedural ball textures. Each point on the ball is projected onto the tangent plane at the nearest of twelve patch
// centres (gnomonic projection). In this projection, great circles are straight lines, and the area around each centre
// is a regular pentagon.

#include "game/catalogue/Balls.h"
#include "game/catalogue/Painting.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr float kFifthTurn = 2 * kPi / 5;
constexpr float kApothem = 0.618f;  // distance from a centre to the edges of its pentagon
constexpr float kPatchCorner = 0.366f, kPatchApothem = 0.296f;
constexpr float kSeam = 0.011f;
constexpr float kSeamShade = 0.28f;  // blend factor from the leather's colour to the pattern's

struct PatchAxes {
    Vec3 outwards, across, up;  // `across` points to a neighbouring centre
};

const std::array<PatchAxes, 12>& Centers() {
    static const auto centers = [] {
        std::array<PatchAxes, 12> result;
        const auto directions = GetPatchCenters();
        std::ranges::transform(directions, result.begin(), [&](Vec3 out) {
            const auto isNeighbour = [&](Vec3 other) { return other != out && glm::dot(other, out) > 0; };
            const Vec3 neighbour = *std::ranges::find_if(directions, isNeighbour);
            const Vec3 across = Normalized(neighbour - out * glm::dot(neighbour, out));
            return PatchAxes{out, across, glm::cross(out, across)};
        });
        return result;
    }();
    return centers;
}

/// A point on the ball, in coordinates relative to the nearest patch centre.
struct SurfacePoint {
    Vec3 direction;       ///< position on the unit sphere
    float radius, angle;  ///< polar coordinates; angle 0 points to a neighbouring centre
    Vec2 toNeighbour;     ///< distances along and from the line to the nearest neighbouring centre
    Vec2 toCorner;        ///< the same for the nearest corner of the pentagon

    explicit SurfacePoint(Vec3 direction) : direction(direction) {
        const PatchAxes& center = *std::ranges::max_element(
            Centers(), {}, [&](const PatchAxes& other) { return glm::dot(other.outwards, direction); });
        const Vec2 flat = Vec2(glm::dot(direction, center.across), glm::dot(direction, center.up)) /
                          glm::dot(direction, center.outwards);
        radius = glm::length(flat);
        angle = std::atan2(flat.y, flat.x);
        toNeighbour = Fold(0);
        toCorner = Fold(kFifthTurn / 2);
    }

private:
    Vec2 Fold(float from) const {
        const float rotated = std::remainder(angle - from, kFifthTurn);
        return Vec2(std::cos(rotated), std::abs(std::sin(rotated))) * radius;
    }
};

// ---- Shapes around a centre: signed distances ----

float Patch(const SurfacePoint& point) { return kPatchApothem - point.toCorner.x; }
/// Signed distance to the seams, which lie on the lines between neighbouring patch centres. `width` is half the width
/// of a seam, and `from` is the distance from a patch centre at which the seams begin.
float SeamLines(const SurfacePoint& point, float from, float width) {
    return std::min(width - point.toNeighbour.y, point.toNeighbour.x - from);
}
/// Signed distance to triangles at the corners where three pentagons meet. With a gap of 0, the triangles touch.
float Triangle(const SurfacePoint& point, float gap) {
    constexpr float kTouching = 0.5f;
    return point.toCorner.x - kTouching - gap;
}
/// Signed distance to a five-pointed star. `tip` and `notch` are the distances of its outer and inner corners from the
/// centre.
float Star(Vec2 toTip, float tip, float notch) {
    const Vec2 end(tip, 0), edge = Normalized(Vec2(std::cos(kFifthTurn / 2), std::sin(kFifthTurn / 2)) * notch - end);
    return glm::dot(end - toTip, Vec2(edge.y, -edge.x));
}
float Blade(const SurfacePoint& point) {
    constexpr float kTwist = 2.6f, kReach = 0.53f;
    const float rotated = std::remainder(point.angle + kTwist * point.radius, kFifthTurn);
    return std::min((kFifthTurn / 4 - std::abs(rotated)) * point.radius, kReach - point.radius);
}
/// Signed distance to a wavy ring around the y axis, which swings three times to each side of the equator.
float Ribbon(Vec3 direction, float width) {
    return width - std::abs(direction.y - 0.2f * std::sin(3 * std::atan2(direction.z, direction.x)) *
                                              (1 - direction.y * direction.y));
}

/// The ball's colour at a point on the unit sphere. `pixel` is the size of a pixel there.
Color ColorAt(const BallDesign& ball, Vec3 direction, float pixel) {
    const SurfacePoint point(direction);
    Color color = ball.leather;
    const Color seam = Lerp(ball.leather, ball.secondaryColor, kSeamShade);
    const auto cover = [&](const Color& paint, float distance) { BlendShape(color, paint, distance, pixel); };
    switch (ball.pattern) {
        case BallPattern::Patches:
            cover(seam, SeamLines(point, kPatchCorner, kSeam));
            cover(ball.secondaryColor, Patch(point));
            break;
        case BallPattern::Triangles:
            cover(ball.secondaryColor, Triangle(point, 0.03f));
            break;
        case BallPattern::Stars:
            cover(seam, SeamLines(point, 0, kSeam));
            cover(ball.secondaryColor, Star(point.toNeighbour, 0.46f, 0.2f));
            break;
        case BallPattern::Web:
            cover(ball.secondaryColor, SeamLines(point, kPatchCorner - 0.05f, 0.05f));
            cover(ball.secondaryColor, Patch(point) + 0.05f);
            cover(ball.accentColor, Patch(point) - 0.04f);
            break;
        case BallPattern::Blades:
            cover(ball.secondaryColor, Blade(point));
            cover(ball.accentColor, 0.13f - point.radius);
            cover(ball.accentColor, point.toNeighbour.x - (kApothem - 0.03f));
            break;
        case BallPattern::Ribbons:
            for (const Vec3 rotated : {Vec3(direction), Vec3(direction.y, direction.z, direction.x),
                                       Vec3(direction.z, direction.x, direction.y)}) {
                cover(ball.leather, Ribbon(rotated, 0.2f));
                cover(ball.secondaryColor, Ribbon(rotated, 0.16f));
                cover(ball.accentColor, Ribbon(rotated, 0.05f));
            }
            break;
        case BallPattern::Crowns:
            cover(ball.secondaryColor, Triangle(point, 0.03f));
            cover(ball.leather, Triangle(point, 0.07f));
            cover(ball.accentColor, Triangle(point, 0.12f));
            cover(ball.accentColor, Star(point.toNeighbour, 0.52f, 0.21f));
            cover(ball.secondaryColor, Star(point.toNeighbour, 0.43f, 0.17f));
            break;
    }
    return color;
}

}  // namespace

std::array<Vec3, 12> GetPatchCenters() {
    const float golden = std::numbers::phi_v<float>;
    std::array<Vec3, 12> centers;
    size_t count = 0;
    for (const float a : {-1.0f, 1.0f}) {
        for (const float b : {-golden, golden}) {
            for (const Vec3 center : {Vec3(0, a, b), Vec3(a, b, 0), Vec3(b, 0, a)})
                centers[count++] = Normalized(center);
        }
    }
    return centers;
}

Task<std::shared_ptr<const Picture>> MakeBallTexture(BallDesign ball) {
    auto picture = std::make_shared<Picture>(int(kBallTextureSize.x), int(kBallTextureSize.y));
    picture->isTileable = true;
    return Paint(std::move(picture), [ball](int x, int y) {
        constexpr float kPixel = 2 * kPi / kBallTextureSize.x;
        const float latitude = kPi / 2 - (float(y) + 0.5f) * kPixel, longitude = (float(x) + 0.5f) * kPixel;
        const Vec3 direction(std::cos(longitude) * std::cos(latitude), std::sin(latitude),
                             std::sin(longitude) * std::cos(latitude));
        return ColorAt(ball, direction, kPixel);
    });
}

Task<std::shared_ptr<const Picture>> MakeBallIcon(BallDesign ball) {
    constexpr int kSize = int(kBallIconSize.x);
    const Vec3 lightDirection = Normalized(Vec3(-0.5f, 0.7f, -0.6f));
    const Quat rotation = FromEuler({16, -20, 8});
    return Paint(std::make_shared<Picture>(kSize, kSize), [=](int x, int y) {
        constexpr float kRadius = 0.92f, kLine = 0.05f, kPixel = 2.0f / kSize;
        const Vec2 pixelPosition = Vec2(float(x) + 0.5f, float(kSize - y) - 0.5f) * kPixel - 1.0f;
        const float edgeDistance = kRadius - glm::length(pixelPosition);
        Color color = kOutlineColor.WithAlpha(0);
        BlendShape(color, kOutlineColor, edgeDistance + kLine, kPixel);
        if (edgeDistance > -kPixel) {
            const Vec2 flat = pixelPosition / std::max(kRadius, glm::length(pixelPosition));
            const Vec3 normal(flat.x, flat.y, -std::sqrt(std::max(1 - glm::dot(flat, flat), 0.0f)));
            const float diffuse = Clamp01(glm::dot(normal, lightDirection)), brightness = 0.66f + 0.38f * diffuse,
                        specular = std::pow(diffuse, 24.0f);
            const Color surfaceColor = ColorAt(ball, rotation * normal, kPixel);
            const auto shine = [&](float part) { return Lerp(std::min(part * brightness, 1.0f), 1, 0.35f * specular); };
            BlendShape(color, {shine(surfaceColor.r), shine(surfaceColor.g), shine(surfaceColor.b), 1}, edgeDistance,
                       kPixel);
        }
        return color;
    });
}

}  // namespace Corvane::KeldarFootball
