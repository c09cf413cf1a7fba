#include "engine/draw/Changes.h"

#include <string_view>

namespace Corvane::Engine {

namespace {

/// A number for how quads look.
class Fingerprint {
public:
    explicit Fingerprint(const PaintQuads& quads) {
        Add(quads.kind);
        Add(std::span(quads.vertices));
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
    uint64_t number = 0;

private:
    template <class T>
    void Add(std::span<const T> values) {
        static_assert(std::is_trivially_copyable_v<T>);
        constexpr uint64_t kSpread = 0x9e3779b97f4a7c15;
        const std::string_view bytes(reinterpret_cast<const char*>(values.data()), values.size_bytes());
        number = (number ^ std::hash<std::string_view>()(bytes)) * kSpread;
    }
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

/// Notes a part in which something has changed. Parts that overlap much are drawn as one.
void Changes::Add(Area part) {
    const Vec2 low = glm::clamp(glm::floor(part.min), Vec2(0), size);
    part = {low, glm::clamp(glm::ceil(part.Max()), low, size) - low};
    if (SizeOf(part) <= 0) return;
    for (size_t i = 0; i < parts.size(); ++i) {
        const Area both = Union(parts[i], part);
        if (SizeOf(both) > SizeOf(parts[i]) + SizeOf(part)) continue;
        parts.erase(parts.begin() + ptrdiff_t(i));
        return Add(both);
    }
    parts.push_back(part);
}

/// Goes through both pictures side by side. Where they differ, it goes on with the next thing that both have.
void Changes::Compare() {
    constexpr size_t kFarthest = 16;
    size_t old = 0, fresh = 0;
    const auto areSame = [&](size_t more, size_t moreFresh) {
        const size_t a = old + more, b = fresh + moreFresh;
        return a < before.size() && b < now.size() && before[a].look == now[b].look;
    };
    while (old < before.size() || fresh < now.size()) {
        size_t gone = before.size() - old, come = now.size() - fresh;  // if nothing follows that both have
        for (size_t far = 0, found = false; far <= kFarthest && !found; ++far) {
            for (size_t i = 0; i <= far && !found; ++i) {
                if ((found = areSame(i, far - i))) gone = i, come = far - i;
            }
        }
        for (; gone > 0; --gone) Add(before[old++].place);
        for (; come > 0; --come) Add(now[fresh++].place);
        while (areSame(0, 0)) ++old, ++fresh;
    }
}

std::span<const Area> Changes::Find(std::span<const CanvasPaint* const> canvases,
                                    std::span<const Picture* const> moving, Vec2 screen) {
    std::swap(before, now);
    now.clear();
    parts.clear();
    for (const CanvasPaint* canvas : canvases) {
        for (const PaintQuads& quads : canvas->quads) {
            const Area place = ReachOf(quads, canvas->toPlane);
            now.push_back({Fingerprint(quads).number, place});
            if (quads.picture && std::ranges::count(moving, quads.picture.get())) Add(place);
        }
    }
    if (std::exchange(size, screen) == screen) {
        Compare();
    } else {
        parts = {{Vec2(0), screen}};
    }
    return parts;
}

}  // namespace Corvane::Engine
