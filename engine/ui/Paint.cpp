#include "engine/ui/Paint.h"

namespace Corvane::Engine {

void PanelStyle::Describe(Type<PanelStyle>& type) {
    type.Fields<&PanelStyle::topColor, &PanelStyle::middleColor, &PanelStyle::bottomColor, &PanelStyle::gradientAngle,
                &PanelStyle::hasRadialGradient, &PanelStyle::gradientCenter, &PanelStyle::radius,
                &PanelStyle::slantOffset, &PanelStyle::borderWidth, &PanelStyle::borderColor,
                &PanelStyle::topHighlightStrength, &PanelStyle::bottomEdgeHeight, &PanelStyle::bottomEdgeColor,
                &PanelStyle::glossStrength, &PanelStyle::stripeStrength, &PanelStyle::shadowSize,
                &PanelStyle::shadowOffset, &PanelStyle::shadowColor>();
}

void TextEffect::Describe(Type<TextEffect>& type) {
    type.Fields<&TextEffect::outlineColor, &TextEffect::outlineWidth, &TextEffect::shadowOffset,
                &TextEffect::shadowColor>();
}

QuadBatch& DrawList::AddBatch(QuadBatch::Kind kind) {
    if (batchCount == batches.size()) batches.emplace_back();
    QuadBatch& next = batches[batchCount++];
    next.kind = kind;
    next.picture.reset();
    next.font = nullptr;
    next.glyphs.clear();
    next.vertices.clear();
    next.desaturation = 0;
    next.halfSizeInCornerRadii = Vec2(0);
    next.clipPlanes = clipPlanes;
    return next;
}

namespace {

Rect AreaBetween(Vec2 low, Vec2 high) { return {low, high - low}; }

/// The bounding box of a panel in canvas coordinates, without its shadow.
Rect BodyOf(const QuadBatch& quads, const Mat4& worldToCanvas) {
    const auto& corners = quads.vertices;
    // Add 1 unit for the panel's soft edge.
    const Vec2 half = quads.panelSize * 0.5f + Vec2(std::abs(quads.panelStyle.slantOffset) + 1, 1);
    const Vec2 share = half / glm::max(corners[2].uv, Vec2(0.001f));
    const Vec2 center(worldToCanvas * Vec4((corners[0].position + corners[2].position) * 0.5f, 1));
    const Vec2 right(worldToCanvas * Vec4((corners[3].position - corners[0].position) * (share.x / 2), 0));
    const Vec2 up(worldToCanvas * Vec4((corners[1].position - corners[0].position) * (share.y / 2), 0));
    const Vec2 reach = glm::abs(right) + glm::abs(up);
    return AreaBetween(center - reach, center + reach);
}

/// The bounding box of the vertices in canvas coordinates.
Rect BoundsOf(const std::vector<QuadVertex>& vertices, const Mat4& worldToCanvas) {
    if (vertices.empty()) return {};
    Vec2 low(std::numeric_limits<float>::max()), high(-low);
    for (const QuadVertex& vertex : vertices) {
        const Vec2 at(worldToCanvas * Vec4(vertex.position, 1));
        low = glm::min(low, at);
        high = glm::max(high, at);
    }
    return AreaBetween(low, high);
}

Rect WithShadow(const Rect& area, const QuadBatch& quads, float unit) {
    const Vec2 shadow = quads.kind == QuadBatch::Kind::Text ? quads.textEffect.shadowOffset * unit : Vec2(0);
    return AreaBetween(area.min + glm::min(shadow, Vec2(0)), area.Max() + glm::max(shadow, Vec2(0)));
}

Rect CoveredBy(const QuadBatch& quads, const Mat4& worldToCanvas) {
    const bool isOnePanel = quads.kind == QuadBatch::Kind::Panel && quads.vertices.size() == 4;
    return isOnePanel ? BodyOf(quads, worldToCanvas) : WithShadow(BoundsOf(quads.vertices, worldToCanvas), quads, 1);
}

}  // namespace

Rect QuadScreenBounds(const QuadBatch& quads, const Mat4& worldToCanvas) {
    const Rect bounds = WithShadow(BoundsOf(quads.vertices, Mat4(1)), quads, 1 / glm::length(Vec3(worldToCanvas[0])));
    if (!quads.clipPlanes) return bounds;
    Vec2 low = bounds.min, high = bounds.Max();
    for (const Vec4& plane : std::span(*quads.clipPlanes).first(4)) {
        for (const int axis : {0, 1}) {  // only vertical and horizontal edges reduce the area
            if (plane[axis] == 0 || plane[1 - axis] != 0) continue;
            const float edge = -plane.w / plane[axis];
            if (plane[axis] > 0) {
                low[axis] = std::max(low[axis], edge);
            } else {
                high[axis] = std::min(high[axis], edge);
            }
        }
    }
    return AreaBetween(low, glm::max(low, high));
}

void DrawList::MoveBatches(size_t firstBatch, Vec3 offset, const Mat4& worldToCanvas) {
    for (size_t i = firstBatch; i < batchCount; ++i) {
        if (offset != kZero) {
            for (QuadVertex& vertex : batches[i].vertices) vertex.position += offset;
        }
        batches[i].coveredArea = CoveredBy(batches[i], worldToCanvas);
    }
}

}  // namespace Corvane::Engine
