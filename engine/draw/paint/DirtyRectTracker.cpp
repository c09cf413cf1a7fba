#include "engine/draw/paint/DirtyRectTracker.h"

#include <string_view>

namespace Corvane::Engine {

namespace {

constexpr float kNoMovement = 1e6f;  ///< stands for any change that isn't a small movement

/// A hash of everything that affects the appearance of quads, except for their vertices, which must be added
/// separately.
class Fingerprint {
public:
    explicit Fingerprint(const QuadBatch& quads) {
        Add(quads.kind);
        if (quads.clipPlanes) Add(*quads.clipPlanes);
        switch (quads.kind) {
            case QuadBatch::Kind::Panel:
                Add(quads.panelStyle);
                Add(quads.panelSize);
                break;
            case QuadBatch::Kind::Picture:
                Add(quads.picture.get());
                Add(Vec3(quads.desaturation, quads.halfSizeInCornerRadii));
                break;
            case QuadBatch::Kind::Text:
                Add(std::span(quads.glyphs));
                Add(quads.textEffect);
                Add(quads.fontSize);
                break;
        }
    }
    template <class T>
    void Add(std::span<const T> values) {
        static_assert(std::is_trivially_copyable_v<T>);
        constexpr uint64_t kSpread = 0x9e3779b97f4a7c15;
        const std::string_view bytes(reinterpret_cast<const char*>(values.data()), values.size_bytes());
        hash = (hash ^ std::hash<std::string_view>()(bytes)) * kSpread;
    }
    uint64_t hash = 0;

private:
    template <class T>
    void Add(const T& value) {
        Add(std::span(&value, 1));
    }
};

Rect Union(const Rect& a, const Rect& b) {
    const Vec2 low = glm::min(a.min, b.min);
    return {low, glm::max(a.Max(), b.Max()) - low};
}

float SizeOf(const Rect& area) { return area.size.x * area.size.y; }

}  // namespace

/// Adds an area that has changed. Merges rectangles that are close together, because each one has a fixed cost.
void DirtyRectTracker::AddDirtyRect(Rect area) {
    constexpr float kRectCost = 0.02f;  // fixed cost of a rectangle, relative to drawing the whole screen
    const Vec2 low = glm::clamp(glm::floor(area.min), Vec2(0), screenSize);
    area = {low, glm::clamp(glm::ceil(area.Max()), low, screenSize) - low};
    if (SizeOf(area) <= 0) return;
    for (size_t i = 0; i < dirtyRects.size(); ++i) {
        const Rect merged = Union(dirtyRects[i], area);
        if (SizeOf(merged) > SizeOf(dirtyRects[i]) + SizeOf(area) + kRectCost * screenSize.x * screenSize.y) continue;
        dirtyRects.erase(dirtyRects.begin() + ptrdiff_t(i));
        return AddDirtyRect(merged);
    }
    dirtyRects.push_back(area);
}

/// The greatest distance that a vertex has moved, in pixels. A colour change of 1/64 counts as one pixel, because
/// smaller changes aren't visible.
float DirtyRectTracker::MaxVertexMovement(const QuadBatchRecord& from, const QuadBatchRecord& to) const {
    constexpr float kShades = 64;
    if (from.styleHash != to.styleHash || from.vertexCount != to.vertexCount) return kNoMovement;
    float greatest = 0;
    for (size_t i = 0; i < from.vertexCount; ++i) {
        const QuadVertex &old = lastDrawnFrame.vertices[from.firstVertex + i],
                         &current = currentFrame.vertices[to.firstVertex + i];
        if (old.uv != current.uv) return kNoMovement;
        const Vec3 distance = glm::abs(current.position - old.position);
        const Color &a = old.color, &b = current.color;
        const Vec4 shade = glm::abs(Vec4(a.r - b.r, a.g - b.g, a.b - b.b, a.a - b.a)) * kShades;
        greatest = std::max({greatest, distance.x, distance.y, shade.x, shade.y, shade.z, shade.w});
    }
    return greatest;
}

/// Compares the quads of the last frame and the current one in order, like a diff, and adds the areas of those that
/// differ.
void DirtyRectTracker::CompareFrames() {
    constexpr size_t kMaxLookahead = 16;
    size_t oldIndex = 0, newIndex = 0;
    const auto &oldQuads = lastDrawnFrame.quadBatches, &newQuads = currentFrame.quadBatches;
    const auto isSameAt = [&](size_t oldOffset, size_t newOffset) {
        const size_t a = oldIndex + oldOffset, b = newIndex + newOffset;
        return a < oldQuads.size() && b < newQuads.size() && oldQuads[a].fullHash == newQuads[b].fullHash;
    };
    while (oldIndex < oldQuads.size() || newIndex < newQuads.size()) {
        // The result if no further quads are in both frames.
        size_t removed = oldQuads.size() - oldIndex, added = newQuads.size() - newIndex;
        for (size_t distance = 0, found = false; distance <= kMaxLookahead && !found; ++distance) {
            for (size_t i = 0; i <= distance && !found; ++i) {
                if ((found = isSameAt(i, distance - i))) removed = i, added = distance - i;
            }
        }
        if (removed != added) maxVertexMovement = kNoMovement;
        for (size_t i = 0; i < removed && maxVertexMovement < kNoMovement; ++i)
            maxVertexMovement =
                std::max(maxVertexMovement, MaxVertexMovement(oldQuads[oldIndex + i], newQuads[newIndex + i]));
        for (; removed > 0; --removed) AddDirtyRect(oldQuads[oldIndex++].area);
        for (; added > 0; --added) AddDirtyRect(newQuads[newIndex++].area);
        while (isSameAt(0, 0)) ++oldIndex, ++newIndex;
    }
}

void DirtyRectTracker::RecordQuadBatch(const QuadBatch& quads, const Rect& area) {
    Fingerprint fingerprint(quads);
    const uint64_t kindHash = fingerprint.hash;
    fingerprint.Add(std::span(quads.vertices));
    currentFrame.quadBatches.push_back(
        {kindHash, fingerprint.hash, area, currentFrame.vertices.size(), quads.vertices.size()});
    currentFrame.vertices.insert(currentFrame.vertices.end(), quads.vertices.begin(), quads.vertices.end());
}

std::span<const Rect> DirtyRectTracker::UpdateDirtyRects(std::span<const PaintedCanvas* const> canvases,
                                                         std::span<const Picture* const> changingPictures,
                                                         Vec2 newScreenSize) {
    std::swap(lastDrawnFrame, currentFrame);
    currentFrame.quadBatches.clear();
    currentFrame.vertices.clear();
    dirtyRects.clear();
    maxVertexMovement = 0;
    for (const PaintedCanvas* canvas : canvases) {
        for (const QuadBatch& quads : canvas->drawList) {
            const Rect area = QuadScreenBounds(quads, canvas->worldToCanvas);
            RecordQuadBatch(quads, area);
            if (quads.picture && std::ranges::count(changingPictures, quads.picture.get()))
                AddDirtyRect(area), maxVertexMovement = kNoMovement;
        }
    }
    if (std::exchange(screenSize, newScreenSize) == newScreenSize) {
        CompareFrames();
    } else {
        dirtyRects = {{Vec2(0), newScreenSize}};
        maxVertexMovement = kNoMovement;
    }
    // Redraw slow movement less often: skip frames until it adds up to about one pixel.
    if (maxVertexMovement * float(++framesSinceLastDraw) < 1) {
        std::swap(lastDrawnFrame, currentFrame);
        return {};
    }
    framesSinceLastDraw = 0;
    return dirtyRects;
}

}  // namespace Corvane::Engine
