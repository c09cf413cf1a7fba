#include "engine/draw/paint/PanelPieces.h"

namespace Corvane::Engine {

namespace {

/// Half the size of a panel's interior, i.e. the part without edge effects. Negative if the panel is too small for one.
Vec2 InteriorHalfSize(const PanelStyle& style, Vec2 halfSize) {
    constexpr float kLight = 3;      // height of the highlight at the upper edge, see panel.frag
    constexpr float kPixels = 4;     // room for soft edges, even if the panel is drawn small
    constexpr float kCorner = 0.3f;  // inward reach of a corner's arc, as a fraction of its radius
    const float width = std::max(style.borderWidth, kLight) + kPixels + kCorner * style.radius;
    return halfSize - Vec2(width + std::abs(style.slantOffset) / 2, width + style.bottomEdgeHeight);
}

/// Clips the one-dimensional segment between `from` and `to` to the range from -halfSize to halfSize. Returns the start
/// and end of the remaining part as fractions of the segment, from 0 to 1.
Vec2 ShareWithin(float halfSize, float from, float to) {
    if (halfSize <= 0) return Vec2(0);
    if (from == to) return std::abs(from) < halfSize ? Vec2(0, 1) : Vec2(0);
    const float low = (-halfSize - from) / (to - from), high = (halfSize - from) / (to - from);
    return glm::clamp(Vec2(std::min(low, high), std::max(low, high)), Vec2(0), Vec2(1));
}

QuadVertex Between(const QuadVertex& a, const QuadVertex& b, float share) {
    return {glm::mix(a.position, b.position, share), glm::mix(a.uv, b.uv, share), Lerp(a.color, b.color, share)};
}

/// A convex part of a quad.
struct Polygon {
    std::array<QuadVertex, 8> corners;
    size_t count = 0;

    void Add(const QuadVertex& corner) { corners[count++] = corner; }
};

/// Splits a polygon along the line where `heightOf` is 0. Keeps the part with positive heights in `polygon` and returns
/// the rest.
template <class Height>
Polygon Split(Polygon& polygon, const Height& heightOf) {
    Polygon upper, lower;
    bool isCut = false;  // whether anything lies below the line, not just on it
    for (size_t i = 0; i < polygon.count; ++i) {
        const QuadVertex &here = polygon.corners[i], &next = polygon.corners[(i + 1) % polygon.count];
        const float height = heightOf(here.uv), nextHeight = heightOf(next.uv);
        if (height >= 0) upper.Add(here);
        if (height <= 0) lower.Add(here);
        isCut |= height < 0;
        if (height * nextHeight >= 0) continue;
        const QuadVertex edge = Between(here, next, height / (height - nextHeight));
        upper.Add(edge);
        lower.Add(edge);
    }
    polygon = upper;
    return isCut ? lower : Polygon();
}

}  // namespace

Vec2 GradientDirection(const PanelStyle& style, Vec2 halfSize) {
    if (style.hasRadialGradient) return Vec2(0);
    const Vec2 direction{std::sin(Radians(style.gradientAngle)), -std::cos(Radians(style.gradientAngle))};
    return direction / (2 * glm::dot(glm::abs(direction), halfSize - Vec2(0, style.bottomEdgeHeight / 2)));
}

float GlossEnd(const PanelStyle& style, Vec2 halfSize) {
    // Where the gloss (a slanted highlight) ends, as a fraction of the distance from the panel's centre to its upper
    // left corner. With this value, the gloss covers the left third.
    constexpr float kEnd = 0.344f;
    const Vec2 face = halfSize - Vec2(0, style.bottomEdgeHeight / 2);
    return kGlossDirection.y * style.bottomEdgeHeight / 2 - kEnd * glm::dot(face, glm::abs(kGlossDirection));
}

void PanelPieces::SetWhole(const QuadBatch& panel) {
    edges = panel.vertices;
    interior.clear();
}

void PanelPieces::Divide(const QuadBatch& panel) {
    edges.clear();
    interior.clear();
    const Vec2 halfSize = InteriorHalfSize(panel.panelStyle, panel.panelSize / 2.0f);
    for (size_t i = 0; i < panel.vertices.size(); i += 4) {
        const size_t oldSize = interior.size();
        CutOutInterior(std::span(panel.vertices).subspan(i, 4), halfSize);
        if (!IsPlain(panel.panelStyle) || interior.size() == oldSize) continue;
        const std::array quad{interior[oldSize], interior[oldSize + 1], interior[oldSize + 2], interior[oldSize + 3]};
        interior.resize(oldSize);
        AddColoredQuads(quad, panel);
    }
}

void PanelPieces::CutOutInterior(std::span<const QuadVertex> quad, Vec2 halfSize) {
    // Indices of the panel's axes (0 = x, 1 = y) that point up and to the right in this quad.
    const int up = quad[0].uv.x == quad[1].uv.x ? 1 : 0, right = 1 - up;
    const Vec2 columns = ShareWithin(halfSize[right], quad[0].uv[right], quad[3].uv[right]);
    const Vec2 rows = ShareWithin(halfSize[up], quad[0].uv[up], quad[1].uv[up]);
    if (columns.x >= columns.y || rows.x >= rows.y) return void(edges.insert(edges.end(), quad.begin(), quad.end()));
    const float x[] = {0, columns.x, columns.y, 1}, y[] = {0, rows.x, rows.y, 1};
    const auto at = [&](int column, int row) {
        return Between(Between(quad[0], quad[1], y[row]), Between(quad[3], quad[2], y[row]), x[column]);
    };
    for (int row = 0; row < 3; ++row) {
        for (int column = 0; column < 3; ++column) {
            if (x[column] == x[column + 1] || y[row] == y[row + 1]) continue;
            auto& piece = row == 1 && column == 1 ? interior : edges;
            piece.insert(piece.end(),
                         {at(column, row), at(column, row + 1), at(column + 1, row + 1), at(column + 1, row)});
        }
    }
}

/// Adds a quad of the interior with vertex colours. Splits it where interpolating between its corners would give wrong
/// colours: halfway along the gradient, and on both sides of the gloss's edge.
void PanelPieces::AddColoredQuads(std::span<const QuadVertex> quad, const QuadBatch& panel) {
    const PanelStyle& style = panel.panelStyle;
    const Vec2 halfSize = panel.panelSize / 2.0f, gradient = GradientDirection(style, halfSize);
    const float pixel = glm::distance(quad[0].uv, quad[2].uv) / glm::distance(quad[0].position, quad[2].position);
    // The position along the gradient, from -0.5 to 0.5.
    const auto along = [&](Vec2 at) { return glm::dot(at - Vec2(0, style.bottomEdgeHeight / 2), gradient); };
    const auto gloss = [&, end = GlossEnd(style, halfSize)](Vec2 at) {
        return (end - glm::dot(at, kGlossDirection)) / pixel;
    };

    std::array<Polygon, 6> polygons;
    size_t count = 1;
    for (const QuadVertex& corner : quad) polygons[0].Add(corner);
    const auto split = [&](const auto& heightOf) {
        for (size_t i = count; i-- > 0;) {
            const Polygon rest = Split(polygons[i], heightOf);
            if (rest.count > 2) polygons[polygons[i].count > 2 ? count++ : i] = rest;
        }
    };
    if (style.middleColor != Lerp(style.topColor, style.bottomColor, 0.5f)) split(along);
    if (style.glossStrength > 0) {
        split([&](Vec2 at) { return gloss(at) - 0.5f; });
        split([&](Vec2 at) { return gloss(at) + 0.5f; });
    }

    const auto colored = [&](QuadVertex corner) {
        const float t = along(corner.uv),
                    light = style.glossStrength > 0 ? style.glossStrength * Clamp01(gloss(corner.uv) + 0.5f) : 0;
        const Color fill = t < 0 ? Lerp(style.topColor, style.middleColor, t * 2 + 1)
                                 : Lerp(style.middleColor, style.bottomColor, t * 2);
        corner.color = corner.color * Lerp(fill, Color().WithAlpha(fill.a), light);
        return corner;
    };
    for (const Polygon& polygon : std::span(polygons).first(count)) {
        for (size_t i = 1; i + 1 < polygon.count; i += 2) {
            for (const size_t corner : {size_t(0), i, i + 1, std::min(i + 2, polygon.count - 1)}) {
                interior.push_back(colored(polygon.corners[corner]));
            }
        }
    }
}

}  // namespace Corvane::Engine
