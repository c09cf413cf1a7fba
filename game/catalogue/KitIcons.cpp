// Kit icons for menus: the shirt and shorts of a footballer, without the footballer.
//
// A small software renderer draws the meshes that footballers wear. The shape, the light and the creases are the same
// for all kits, so they are only computed once.

#include "engine/draw/people/Figure.h"
#include "game/catalogue/Kits.h"
#include "game/catalogue/Painting.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr int kPixels = 312;                    // small enough to load two icons per frame, see LoadQueue
constexpr int kSamples = 3;                     // samples per pixel in each direction
constexpr float kSize = 2.14f, kMiddle = 2.3f;  // size of the visible area, and height of its middle, in world units
constexpr float kPixel = kSize / kPixels;

/// A point on the clothes, or the sum of several points.
struct ClothPoint {
    Vec3 place;      ///< in samples from the upper left corner of the icon; z points towards the viewer
    Vec3 normal;     ///< x points to the right, y up, and z towards the viewer
    Vec2 cloth;      ///< position on the clothes, see ShirtColorAt
    float openness;  ///< from 0 (ambient light is blocked) to 1
    float shirt;     ///< 1 on the shirt, 0 on the shorts

    ClothPoint operator+(const ClothPoint& other) const {
        return {place + other.place, normal + other.normal, cloth + other.cloth, openness + other.openness,
                shirt + other.shirt};
    }
    ClothPoint operator*(float factor) const {
        return {place * factor, normal * factor, cloth * factor, openness * factor, shirt * factor};
    }
};

struct Clothes {
    std::vector<ClothPoint> points;
    std::vector<uint32_t> indices;
};

/// Adds the shirt or the shorts, slightly turned and seen from above.
void AddGarment(Clothes& clothes, FigurePart part) {
    const bool isShirt = part == FigurePart::Shirt;
    const Quat turn = FromEuler({12, 0, 0}) * YawRotation(12);
    Mesh mesh = BuildFigurePart(part, {});
    BakeOcclusion(mesh);
    for (const uint32_t index : mesh.indices) clothes.indices.push_back(index + uint32_t(clothes.points.size()));
    for (const MeshVertex& vertex : mesh.vertices) {
        Vec3 position = vertex.position;
        // Widen the waist, because an empty shirt hangs straight down.
        const float fromWaist = (position.y - 2.42f) / 0.25f;
        if (isShirt && std::abs(position.x) < 0.5f) position.x *= 1 + 0.12f * std::exp(-fromWaist * fromWaist);
        const Vec3 at = turn * (position - kUp * kMiddle), normal = turn * vertex.normal;
        const Vec2 cloth = isShirt ? ShirtPosition(vertex.uv) : Vec2(-position.x, position.y);
        clothes.points.push_back({Vec3(kSize / 2 - at.x, kSize / 2 - at.y, at.z) * (kSamples / kPixel),
                                  {-normal.x, normal.y, normal.z},
                                  cloth,
                                  InverseLerp(0.5f, 1, vertex.color.g),
                                  isShirt ? 1.0f : 0.0f});
    }
}

/// The brightness factor for the folds of the shorts, and for the shadow of the shirt on them.
float ShortsLightAt(Vec2 point) {
    const Vec2 fromCrotch(std::abs(point.x) - 0.02f, point.y - 1.8f);
    const float distance = glm::length(fromCrotch), angle = std::atan2(fromCrotch.y, fromCrotch.x);
    const float pulled = std::sin(angle * 5 + distance * 6 + 0.6f) * SmoothStep(InverseLerp(0.02f, 0.2f, distance)) *
                         SmoothStep(1 - distance / 0.6f);
    const float hanging = std::sin(std::abs(point.x) * 26 + std::sin(point.y * 5) * 0.8f) *
                          SmoothStep(InverseLerp(1.85f, 1.45f, point.y));
    const float shadow = 0.35f * SmoothStep(InverseLerp(1.8f, 2, point.y));
    return (1 + 0.08f * pulled + 0.05f * hanging) * (1 - shadow);
}

/// What all kits have in common at a pixel of the icon.
struct IconPixel {
    int x;
    float alpha;
    float shirt;         ///< how much of the visible cloth belongs to the shirt, from 0 to 1
    Vec2 cloth;          ///< position on the clothes
    float light, sheen;  ///< the cloth's colour is multiplied by `light`, then `sheen` is added
};

IconPixel Shade(int x, float alpha, const ClothPoint& point) {
    const Vec3 sun = glm::normalize(Vec3(-0.5f, 0.7f, 0.7f)), towardsViewer(0, 0, 1);
    const Vec3 normal = Normalized(point.normal);
    // Pixels that show both garments belong to the shadow below the hem.
    const float folds = point.shirt > 0.99f ? ClothLightAt(point.cloth, kPixel) : ShortsLightAt(point.cloth);
    const float fold = 1.5f * (folds - 1);  // deeper than on the pitch
    const float light = 0.62f + 0.48f * std::max(glm::dot(normal, sun), 0.0f);
    const float rim = std::pow(1 - Clamp01(normal.z), 2.0f);  // keeps dark kits visible on dark panels
    const float gloss = std::pow(std::max(glm::dot(normal, Normalized(sun + towardsViewer)), 0.0f), 10.0f);
    return {x,
            alpha,
            point.shirt,
            point.cloth,
            light * std::lerp(0.55f, 1.0f, point.openness) * (1 + fold),
            point.openness * (0.45f * rim + 0.07f * gloss * (1 + 4 * fold))};
}

/// Renders a row of the icon. Returns only the pixels that aren't transparent.
std::vector<IconPixel> RenderRow(int y) {
    constexpr int kWidth = kPixels * kSamples;
    constexpr float kNowhere = -1e9f;
    static const Clothes clothes = [] {
        Clothes all;
        for (const FigurePart part : {FigurePart::Shirt, FigurePart::Shorts}) AddGarment(all, part);
        return all;
    }();

    std::vector<ClothPoint> samples(size_t(kWidth * kSamples), {{0, 0, kNowhere}, {}, {}, 0, 0});
    for (size_t i = 0; i < clothes.indices.size(); i += 3) {
        const auto corner = [&](size_t c) -> const ClothPoint& { return clothes.points[clothes.indices[i + c]]; };
        const ClothPoint &a = corner(0), &b = corner(1), &c = corner(2);
        const auto [top, bottom] = std::minmax({a.place.y, b.place.y, c.place.y});
        if (bottom < float(y * kSamples) || top > float((y + 1) * kSamples)) continue;
        const Vec2 ab = b.place - a.place, ac = c.place - a.place;
        const float area = ab.x * ac.y - ab.y * ac.x;
        if (area <= 0) continue;  // seen from behind
        const auto [left, right] = std::minmax({a.place.x, b.place.x, c.place.x});
        for (int row = 0; row < kSamples; ++row) {
            for (int x = std::max(int(left), 0); x < std::min(int(right) + 1, kWidth); ++x) {
                const Vec2 from = Vec2(x, y * kSamples + row) + 0.5f - Vec2(a.place);
                const float shareB = (from.x * ac.y - from.y * ac.x) / area,
                            shareC = (ab.x * from.y - ab.y * from.x) / area;
                if (shareB < 0 || shareC < 0 || shareB + shareC > 1) continue;
                const ClothPoint point = a * (1 - shareB - shareC) + b * shareB + c * shareC;
                ClothPoint& nearest = samples[size_t(row * kWidth + x)];
                if (point.place.z > nearest.place.z) nearest = point;
            }
        }
    }

    std::vector<IconPixel> pixels;
    for (int x = 0; x < kPixels; ++x) {
        ClothPoint sum{};
        int count = 0;
        for (int i = 0; i < kSamples * kSamples; ++i) {
            const ClothPoint& sample = samples[size_t(i / kSamples * kWidth + x * kSamples + i % kSamples)];
            if (sample.place.z == kNowhere) continue;
            sum = sum + sample;
            ++count;
        }
        if (count > 0) pixels.push_back(Shade(x, float(count) / float(kSamples * kSamples), sum * (1 / float(count))));
    }
    return pixels;
}
LazyRowCache<IconPixel, kPixels> iconRows(RenderRow);

/// Paints the collar and the opening for the neck, through which the inside of the shirt is visible.
void PaintCollar(Color& color, const Kit& kit, int x, int y) {
    constexpr float kOpening = 0.2f, kCollar = 0.045f, kTop = 0.03f, kFlatness = 0.8f;
    const Color trim = kit.EffectiveTrimColor();
    const float distance = glm::length(Vec2(float(x - kPixels / 2) * kPixel, (float(y) * kPixel - kTop) / kFlatness));
    BlendShape(color, trim, kOpening + kCollar - distance, kPixel);
    BlendShape(color, Lerp(trim, Color(0, 0, 0), 0.6f), kOpening - distance, kPixel);
}

Task<std::shared_ptr<const Picture>> DrawIcon(Kit kit, AssetFactory<Picture> makeBadge) {
    const std::shared_ptr<const Picture> badge = makeBadge ? co_await makeBadge() : nullptr;
    auto icon = std::make_shared<Picture>(kPixels, kPixels);
    for (int y = 0; y < kPixels; ++y) {
        for (const IconPixel& pixel : iconRows[y]) {
            Color shirt = ShirtColorAt(kit, badge.get(), pixel.cloth, kPixel);
            PaintCollar(shirt, kit, pixel.x, y);
            const Color dye = Lerp(kit.shorts, shirt, pixel.shirt);
            const auto lit = [&](float channel) { return std::min(channel * pixel.light + pixel.sheen, 1.0f); };
            icon->SetPixel(pixel.x, y, {lit(dye.r), lit(dye.g), lit(dye.b), pixel.alpha});
        }
        co_await Yield();
    }
    co_return icon;
}

}  // namespace

Vec2 KitIconSize() { return Vec2(kPixels); }

AssetFactory<Picture> MakeKitIcon(const Kit& kit, const std::string& badge) {
    return [kit, makeBadge = MakeShirtBadge(badge)] { return DrawIcon(kit, makeBadge); };
}

}  // namespace Corvane::KeldarFootball
