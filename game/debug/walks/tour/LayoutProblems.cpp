#include "game/debug/walks/tour/LayoutProblems.h"

#include <ranges>

#include "engine/scene/Camera.h"
#include "game/debug/thumbs/Sight.h"
#include "game/foundation/widgets/ProgressBar.h"
#include "game/menu/cups/CupGauge.h"
#include "game/menu/pieces/SnapScroll.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr float kPixel = 1;

bool Contains(const Rect& outer, const Rect& inner) {
    return outer.min.x <= inner.min.x + kPixel && outer.min.y <= inner.min.y + kPixel &&
           outer.Max().x >= inner.Max().x - kPixel && outer.Max().y >= inner.Max().y - kPixel;
}

bool FillsScreen(const Object& object) {
    return object.GetLayoutRect() &&
           Contains(VisibleScreenBounds(object), object.GetWorld().GetService<Screen>().SafeArea());
}

/// Finds all objects under a point, from top to bottom, by repeated hit tests. Each object found is excluded from
/// further hit tests until this instance is destroyed.
class LayeredHitTest {
public:
    LayeredHitTest(World& world, Vec2 point) : world(world), point(point) {}
    ~LayeredHitTest() {
        for (Graphic* graphic : ignoredGraphics) graphic->receivesPointerEvents = true;
    }
    LayeredHitTest(const LayeredHitTest&) = delete;
    LayeredHitTest& operator=(const LayeredHitTest&) = delete;

    /// The next object under the point, from top to bottom, or nullptr if there are no more.
    const Object* Next() {
        Graphic* top = world.GetService<CanvasSystem>().HitTest(point);
        if (!top) return nullptr;
        top->receivesPointerEvents = false;
        ignoredGraphics.push_back(top);
        return &top->GetObject();
    }

private:
    World& world;
    Vec2 point;
    std::vector<Graphic*> ignoredGraphics;
};

}  // namespace

float RelativeTextSize(const Text& text) {
    constexpr float kLeast = 0.1f;
    const LayoutRect* rect = text.GetObject().GetLayoutRect();
    if (!rect || text.Content().empty()) return 0;
    const Vec2 room = rect->Size();
    const TextSettings settings{.size = text.size,
                                .fontStyle = text.font,
                                .align = text.align,
                                .availableSize = room,
                                .wraps = text.wraps,
                                .minFontSize = text.size * kLeast,
                                .lineSpacing = text.lineSpacing,
                                .ignoresTags = text.ignoresTags,
                                .isUppercase = text.isUppercase,
                                .language = Text::language};
    TextLayout fitting;
    LayOutText(text.Content(), settings, fitting);
    const float smallest = text.minSize > 0 ? std::min(text.minSize, text.size) : text.size;
    return smallest / (text.size * fitting.fontScale);
}

float FontSizeDeficit(const Text& text) {
    struct Device {
        float diagonal, viewingDistance;  // in mm
    };
    constexpr Device kPhone{152, 300}, kTablet{254, 550};  // 6 and 10 inches
    constexpr float kMaxTabletRatio = 1.5f;                // width : height; phones are longer
    constexpr float kMinVisualAngle = 0.0053f;             // in radians
    if (text.Content().empty()) return 0;
    const Object& object = text.GetObject();
    const Vec2 pixels = object.GetWorld().GetService<Screen>().size;
    const Device& device = pixels.x < pixels.y * kMaxTabletRatio ? kTablet : kPhone;
    const float pixelsPerUnit = glm::distance(LocalToScreen(object, {0, 1}), LocalToScreen(object, {0, 0}));
    const float minPixels = kMinVisualAngle * device.viewingDistance * glm::length(pixels) / device.diagonal;
    return pixelsPerUnit > 0 ? minPixels / pixelsPerUnit - text.FittedFontSize() : 0;
}

int CountUnfilledPlaceholders(const Text& text) {
    if (text.ignoresTags) return 0;
    TextLayout shown;
    LayOutText(text.Content(), {.fontStyle = text.font}, shown);
    return int(std::ranges::count_if(shown.glyphs, [](const TextLayout::PositionedGlyph& letter) {
        return std::ranges::any_of(std::u32string_view(U"<>{}"),
                                   [&](char32_t mark) { return letter.glyph == &letter.font->GetGlyph(mark); });
    }));
}

float UnitsOutsideSafeArea(const Control& control) {
    const Object& object = control.GetObject();
    const Canvas* canvas = object.GetInParents<Canvas>();
    if (!object.GetLayoutRect() || !canvas || canvas->RootCanvas().space == CanvasSpace::World || FillsScreen(object))
        return 0;
    const Screen& screen = object.GetWorld().GetService<Screen>();
    const Rect seen = VisibleScreenBounds(object), safe = screen.SafeArea(),
               onScreen = Intersection(seen, {Vec2(0), screen.size});
    if (onScreen.size.x < kPixel || onScreen.size.y < kPixel) return 0;  // off-screen
    if (!control.IsInteractable() && !onScreen.Contains(seen.Center())) return 0;  // peeks in from the next page
    const ScrollView* list = object.GetInParents<ScrollView>();
    const bool slidesAcross = (list && list->horizontal) || object.GetInParents<SnapScroll>();
    const Vec2 beyond = glm::max(safe.min - seen.min, seen.Max() - safe.Max()) *
                        Vec2(slidesAcross ? 0 : 1, list && list->vertical ? 0 : 1);
    const float pixels = std::max(beyond.x, beyond.y);
    const Vec2 pixelsPerUnit = screen.size / canvas->RootCanvas().referenceSize;
    return pixels > kPixel ? pixels / std::min(pixelsPerUnit.x, pixelsPerUnit.y) : 0;
}

const Object* FindCoveringObject(const Control& control) {
    const Object& object = control.GetObject();
    if (!object.GetLayoutRect() || !control.IsInteractable()) return nullptr;
    const Vec2 middle = ScreenBounds(object).Center();
    if (!VisibleArea(object).Contains(middle)) return nullptr;
    LayeredHitTest hitTest(object.GetWorld(), middle);
    const Object* cover = nullptr;
    while (const Object* next = hitTest.Next()) {
        if (next->IsInSubtreeOf(object)) return cover;
        if (FillsScreen(*next)) return nullptr;
        if (!cover) cover = next;
    }
    return nullptr;
}

// ---- Covered graphics ----

namespace {

/// The visible part of a graphic in screen coordinates, or an empty rectangle if the graphic is a container that draws
/// nothing.
Rect VisibleArea(const Graphic& graphic) {
    constexpr float kImageMargin = 0.1f;  // empty margin at each side of an image, as a fraction of its size
    const Object& object = graphic.GetObject();
    if (const auto* text = dynamic_cast<const Text*>(&graphic)) {
        const Rect reach = text->VisualBounds();
        const Vec2 low = LocalToScreen(object, reach.min + Vec2(text->size));
        return Intersection(VisibleScreenBounds(object),
                            {low, LocalToScreen(object, reach.Max() - Vec2(text->size)) - low});
    }
    const Rect box = VisibleScreenBounds(object);
    if (object.GetInParents<ProgressBar>() || object.Get<CupGauge>()) return box;
    if (!dynamic_cast<const Image*>(&graphic)) return {};
    return {box.min + box.size * kImageMargin, box.size * (1 - 2 * kImageMargin)};
}

bool Overlaps(const Rect& visibleArea, const Rect& control) {
    constexpr float kMinOverlap = 6;  // in pixels; smaller overlaps aren't noticeable
    const Rect common = Intersection(visibleArea, control);
    return common.size.x > kMinOverlap && common.size.y > kMinOverlap;
}

}  // namespace

std::vector<CoveredGraphic> FindCoveredGraphics(World& world) {
    struct ControlBox {
        const Control* control;
        Rect box;
    };
    std::vector<ControlBox> controlsAbove;
    std::vector<CoveredGraphic> hidden;
    for (const Graphic* graphic : world.GetService<CanvasSystem>().VisibleGraphics() | std::views::reverse) {
        const Object& object = graphic->GetObject();
        if (!object.GetLayoutRect()) continue;
        const Rect visibleArea = VisibleArea(*graphic), box = VisibleScreenBounds(object);
        const auto cover = std::ranges::find_if(controlsAbove, [&](const ControlBox& entry) {
            return !object.IsInSubtreeOf(entry.control->GetObject()) && Overlaps(visibleArea, entry.box) &&
                   !Contains(box, entry.box);
        });
        if (cover != controlsAbove.end()) hidden.push_back({graphic, cover->control});
        if (dynamic_cast<const Text*>(graphic)) continue;
        std::erase_if(controlsAbove, [&](const ControlBox& entry) {
            return !object.IsInSubtreeOf(entry.control->GetObject()) && Contains(box, entry.box);
        });
        const Control* control = object.GetInParents<Control>();
        if (control && !dynamic_cast<const TouchCatcher*>(graphic)) controlsAbove.push_back({control, box});
    }
    return hidden;
}

const Object* FindFullScreenObject(World& world) {
    const Rect safe = world.GetService<Screen>().SafeArea();
    LayeredHitTest hitTest(world, safe.min + Vec2(2 * kPixel));
    while (const Object* next = hitTest.Next()) {
        if (FillsScreen(*next)) return next;
    }
    return nullptr;
}

}  // namespace Corvane::KeldarFootball
