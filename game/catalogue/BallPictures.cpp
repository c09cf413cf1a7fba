// Procedural ball textures. Each point on the ball is projected onto the tangent plane at the nearest of twelve patch
// centres (gnomonic projection). Great circles are straight lines there, and each centre has a regular pentagon around
// it.

#include "game/catalogue/Balls.h"
#include "game/catalogue/Painting.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr float kFifth = 2 * kPi / 5;
constexpr float kApothem = 0.618f;  // of the pentagon around each centre
constexpr float kPatchCorner = 0.366f, kPatchApothem = 0.296f;
constexpr float kSeam = 0.011f;
constexpr float kSeamShade = 0.28f;  // blend factor from the leather's colour to the pattern's

struct Center {
    Vec3 out, across, up;  // `across` points to a neighbouring centre
};

const std::array<Center, 12>& Centers() {
    static const auto centers = [] {
        std::array<Center, 12> made;
        const auto places = PatchCenters();
        std::ranges::transform(places, made.begin(), [&](Vec3 out) {
            const auto isNeighbour = [&](Vec3 other) { return other != out && glm::dot(other, out) > 0; };
            const Vec3 neighbour = *std::ranges::find_if(places, isNeighbour);
            const Vec3 across = Normalized(neighbour - out * glm::dot(neighbour, out));
            return Center{out, across, glm::cross(out, across)};
        });
        return made;
    }();
    return centers;
}

/// A point on the ball, seen from its patch centre.
struct Spot {
    Vec3 on;            ///< position on the unit sphere
    float away, angle;  ///< polar coordinates; angle 0 points to a neighbour
    Vec2 toNeighbour;   ///< along and beside the line to the nearest neighbour
    Vec2 toCorner;      ///< the same for the nearest corner between three centres

    explicit Spot(Vec3 on) : on(on) {
        const Center& center =
            *std::ranges::max_element(Centers(), {}, [&](const Center& other) { return glm::dot(other.out, on); });
        const Vec2 flat = Vec2(glm::dot(on, center.across), glm::dot(on, center.up)) / glm::dot(on, center.out);
        away = glm::length(flat);
        angle = std::atan2(flat.y, flat.x);
        toNeighbour = Folded(0);
        toCorner = Folded(kFifth / 2);
    }

private:
    Vec2 Folded(float from) const {
        const float turned = std::remainder(angle - from, kFifth);
        return Vec2(std::cos(turned), std::abs(std::sin(turned))) * away;
    }
};

// ---- Shapes around a centre: signed distances ----

float Patch(const Spot& spot) { return kPatchApothem - spot.toCorner.x; }
/// Lines between neighbours, starting at `from`.
float Ways(const Spot& spot, float from, float width) {
    return std::min(width - spot.toNeighbour.y, spot.toNeighbour.x - from);
}
/// Triangles at the corners between three centres. With a gap of 0 they touch.
float Triangle(const Spot& spot, float gap) {
    constexpr float kTouching = 0.5f;
    return spot.toCorner.x - kTouching - gap;
}
/// A five-pointed star. Its tips point along the axis of `toTip`.
float Star(Vec2 toTip, float tip, float notch) {
    const Vec2 end(tip, 0), edge = Normalized(Vec2(std::cos(kFifth / 2), std::sin(kFifth / 2)) * notch - end);
    return glm::dot(end - toTip, Vec2(edge.y, -edge.x));
}
float Blade(const Spot& spot) {
    constexpr float kTwist = 2.6f, kReach = 0.53f;
    const float turned = std::remainder(spot.angle + kTwist * spot.away, kFifth);
    return std::min((kFifth / 4 - std::abs(turned)) * spot.away, kReach - spot.away);
}
/// A ring around the y axis that waves across the equator, three times to each side.
float Ribbon(Vec3 on, float width) {
    return width - std::abs(on.y - 0.2f * std::sin(3 * std::atan2(on.z, on.x)) * (1 - on.y * on.y));
}

/// The ball's colour at a point. `pixel` is the size of a pixel there.
Color ColorAt(const BallDesign& ball, Vec3 on, float pixel) {
    const Spot spot(on);
    Color color = ball.leather;
    const Color seam = Lerp(ball.leather, ball.second, kSeamShade);
    const auto cover = [&](const Color& paint, float distance) { Cover(color, paint, distance, pixel); };
    switch (ball.pattern) {
        case BallPattern::Patches:
            cover(seam, Ways(spot, kPatchCorner, kSeam));
            cover(ball.second, Patch(spot));
            break;
        case BallPattern::Triangles:
            cover(ball.second, Triangle(spot, 0.03f));
            break;
        case BallPattern::Stars:
            cover(seam, Ways(spot, 0, kSeam));
            cover(ball.second, Star(spot.toNeighbour, 0.46f, 0.2f));
            break;
        case BallPattern::Web:
            cover(ball.second, Ways(spot, kPatchCorner - 0.05f, 0.05f));
            cover(ball.second, Patch(spot) + 0.05f);
            cover(ball.third, Patch(spot) - 0.04f);
            break;
        case BallPattern::Blades:
            cover(ball.second, Blade(spot));
            cover(ball.third, 0.13f - spot.away);
            cover(ball.third, spot.toNeighbour.x - (kApothem - 0.03f));
            break;
        case BallPattern::Ribbons:
            for (const Vec3 turned : {Vec3(on), Vec3(on.y, on.z, on.x), Vec3(on.z, on.x, on.y)}) {
                cover(ball.leather, Ribbon(turned, 0.2f));
                cover(ball.second, Ribbon(turned, 0.16f));
                cover(ball.third, Ribbon(turned, 0.05f));
            }
            break;
        case BallPattern::Crowns:
            cover(ball.second, Triangle(spot, 0.03f));
            cover(ball.leather, Triangle(spot, 0.07f));
            cover(ball.third, Triangle(spot, 0.12f));
            cover(ball.third, Star(spot.toNeighbour, 0.52f, 0.21f));
            cover(ball.second, Star(spot.toNeighbour, 0.43f, 0.17f));
            break;
    }
    return color;
}

}  // namespace

std::array<Vec3, 12> PatchCenters() {
    const float golden = std::numbers::phi_v<float>;
    std::array<Vec3, 12> centers;
    size_t next = 0;
    for (const float a : {-1.0f, 1.0f}) {
        for (const float b : {-golden, golden}) {
            for (const Vec3 center : {Vec3(0, a, b), Vec3(a, b, 0), Vec3(b, 0, a)})
                centers[next++] = Normalized(center);
        }
    }
    return centers;
}

Task<std::shared_ptr<const Picture>> MakeBallTexture(BallDesign ball) {
    auto picture = std::make_shared<Picture>(int(kCoverSize.x), int(kCoverSize.y));
    picture->repeats = true;
    return Paint(std::move(picture), [ball](int x, int y) {
        constexpr float kPixel = 2 * kPi / kCoverSize.x;
        const float height = kPi / 2 - (float(y) + 0.5f) * kPixel, around = (float(x) + 0.5f) * kPixel;
        const Vec3 on(std::cos(around) * std::cos(height), std::sin(height), std::sin(around) * std::cos(height));
        return ColorAt(ball, on, kPixel);
    });
}

Task<std::shared_ptr<const Picture>> MakeBallIcon(BallDesign ball) {
    constexpr int kSize = int(kBallSize.x);
    const Vec3 sun = Normalized(Vec3(-0.5f, 0.7f, -0.6f));
    const Quat turned = FromEuler({16, -20, 8});
    return Paint(std::make_shared<Picture>(kSize, kSize), [=](int x, int y) {
        constexpr float kRadius = 0.92f, kLine = 0.05f, kPixel = 2.0f / kSize;
        const Vec2 seen = Vec2(float(x) + 0.5f, float(kSize - y) - 0.5f) * kPixel - 1.0f;
        const float inside = kRadius - glm::length(seen);
        Color color = kInk.WithAlpha(0);
        Cover(color, kInk, inside + kLine, kPixel);
        if (inside > -kPixel) {
            const Vec2 flat = seen / std::max(kRadius, glm::length(seen));
            const Vec3 normal(flat.x, flat.y, -std::sqrt(std::max(1 - glm::dot(flat, flat), 0.0f)));
            const float lit = Clamp01(glm::dot(normal, sun)), light = 0.66f + 0.38f * lit, spark = std::pow(lit, 24.0f);
            const Color own = ColorAt(ball, turned * normal, kPixel);
            const auto shine = [&](float part) { return Lerp(std::min(part * light, 1.0f), 1, 0.35f * spark); };
            Cover(color, {shine(own.r), shine(own.g), shine(own.b), 1}, inside, kPixel);
        }
        return color;
    });
}

}  // namespace Corvane::KeldarFootball
