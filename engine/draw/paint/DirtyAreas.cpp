#include "engine/draw/paint/DirtyAreas.h"

#include <string_view>

namespace Corvane::Engine {

namespace {

constexpr float kFar = 1e6f;  ///< stands for a change that isn't a movement

/// A hash of how quads look. Their vertices are added separately.
class Fingerprint {
public:
    explicit Fingerprint(const PaintQuads& quads) {
        Add(quads.kind);
        if (quads.clip) Add(*quads.clip);
        switch (quads.kind) {
            case PaintQuads::Kind::Panel:
                Add(quads.panel);
                Add(quads.panelSize);
                break;
            case PaintQuads::Kind::Picture:
                Add(quads.picture.get());
                Add(Vec3(quads.gray, quads.rounded));
                break;
            case PaintQuads::Kind::Text:
                Add(std::span(quads.glyphs));
                Add(quads.effect);
                Add(quads.textSize);
                break;
        }
    }
    template <class T>
    void Add(std::span<const T> values) {
        static_assert(std::is_trivially_copyable_v<T>);
        constexpr uint64_t kSpread = 0x9e3779b97f4a7c15;
        const std::string_view bytes(reinterpret_cast<const char*>(values.data()), values.size_bytes());
        number = (number ^ std::hash<std::string_view>()(bytes)) * kSpread;
    }
    uint64_t number = 0;

private:
    template <class T>
    void Add(const T& value) {
        Add(std::span(&value, 1));
    }
};

Area Union(const Area& a, const Area& b) {
    const Vec2 low = glm::min(a.min, b.min);
    return {low, glm::max(a.Max(), b.Max()) - low};
}

float SizeOf(const Area& area) { return area.size.x * area.size.y; }

}  // namespace

/// Adds an area that has changed. Each area costs as much as drawing many pixels, so areas that are close together are
/// merged.
void DirtyAreas::Add(Area part) {
    constexpr float kWorth = 0.02f;  // cost, as a share of the screen
    const Vec2 low = glm::clamp(glm::floor(part.min), Vec2(0), size);
    part = {low, glm::clamp(glm::ceil(part.Max()), low, size) - low};
    if (SizeOf(part) <= 0) return;
    for (size_t i = 0; i < parts.size(); ++i) {
        const Area both = Union(parts[i], part);
        if (SizeOf(both) > SizeOf(parts[i]) + SizeOf(part) + kWorth * size.x * size.y) continue;
        parts.erase(parts.begin() + ptrdiff_t(i));
        return Add(both);
    }
    parts.push_back(part);
}

/// How far an item has moved, in pixels. 1/64 of a colour counts as one, because less isn't visible.
float DirtyAreas::Way(const Seen& from, const Seen& to) const {
    constexpr float kShades = 64;
    if (from.kind != to.kind || from.count != to.count) return kFar;
    float farthest = 0;
    for (size_t i = 0; i < from.count; ++i) {
        const PaintVertex &old = before.corners[from.first + i], &fresh = now.corners[to.first + i];
        if (old.uv != fresh.uv) return kFar;
        const Vec3 way = glm::abs(fresh.position - old.position);
        const Color &a = old.color, &b = fresh.color;
        const Vec4 shade = glm::abs(Vec4(a.r - b.r, a.g - b.g, a.b - b.b, a.a - b.a)) * kShades;
        farthest = std::max({farthest, way.x, way.y, shade.x, shade.y, shade.z, shade.w});
    }
    return farthest;
}

/// Compares both frames item by item. After a difference, it continues with the next item that both have.
void DirtyAreas::Compare() {
    constexpr size_t kFarthest = 16;
    size_t old = 0, fresh = 0;
    const auto &was = before.things, &is = now.things;
    const auto areSame = [&](size_t more, size_t moreFresh) {
        const size_t a = old + more, b = fresh + moreFresh;
        return a < was.size() && b < is.size() && was[a].look == is[b].look;
    };
    while (old < was.size() || fresh < is.size()) {
        size_t gone = was.size() - old, come = is.size() - fresh;  // if no further item is in both
        for (size_t far = 0, found = false; far <= kFarthest && !found; ++far) {
            for (size_t i = 0; i <= far && !found; ++i) {
                if ((found = areSame(i, far - i))) gone = i, come = far - i;
            }
        }
        if (gone != come) moved = kFar;
        for (size_t i = 0; i < gone && moved < kFar; ++i) moved = std::max(moved, Way(was[old + i], is[fresh + i]));
        for (; gone > 0; --gone) Add(was[old++].place);
        for (; come > 0; --come) Add(is[fresh++].place);
        while (areSame(0, 0)) ++old, ++fresh;
    }
}

void DirtyAreas::Take(const PaintQuads& quads, const Area& place) {
    Fingerprint fingerprint(quads);
    const uint64_t kind = fingerprint.number;
    fingerprint.Add(std::span(quads.vertices));
    now.things.push_back({kind, fingerprint.number, place, now.corners.size(), quads.vertices.size()});
    now.corners.insert(now.corners.end(), quads.vertices.begin(), quads.vertices.end());
}

std::span<const Area> DirtyAreas::Find(std::span<const CanvasPaint* const> canvases,
                                       std::span<const Picture* const> moving, Vec2 screen) {
    std::swap(before, now);
    now.things.clear();
    now.corners.clear();
    parts.clear();
    moved = 0;
    for (const CanvasPaint* canvas : canvases) {
        for (const PaintQuads& quads : canvas->quads) {
            const Area place = ReachOf(quads, canvas->toPlane);
            Take(quads, place);
            if (quads.picture && std::ranges::count(moving, quads.picture.get())) Add(place), moved = kFar;
        }
    }
    if (std::exchange(size, screen) == screen) {
        Compare();
    } else {
        parts = {{Vec2(0), screen}};
        moved = kFar;
    }
    // The slower something moves, the fewer frames it needs. A pixel appears 1/60 s late at most.
    if (moved * float(++turns) < 1) {
        std::swap(before, now);
        return {};
    }
    turns = 0;
    return parts;
}

}  // namespace Corvane::Engine
