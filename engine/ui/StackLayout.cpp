/*
 * Lines up the visible children of an object along one axis and aligns the group as a whole in the
 * object's rect. Each LateUpdate first measures all children and then moves them, unless a canvas
 * above is inactive. Both passes use the same visibility filter and SizeOf, so the total size and
 * the single steps agree.
 */
#include "engine/ui/Widgets.h"

namespace Corvane::Engine {

namespace {

const ComponentRegistration<StackLayout> kStackLayout;

Vec2 SizeOf(const Object& child, bool isVertical) {
    // A nested stack counts with the size its children need, not with its current rect.
    if (const StackLayout* row = child.Get<StackLayout>())
        return Vec2(row->PreferredWidth(), row->PreferredHeight()) * Vec2(child.LocalScale());
    Vec2 size = child.GetLayoutRect()->Size();
    if (const Text* text = child.Get<Text>()) {
        // Across the stacking axis, a text keeps the size of its rect.
        isVertical ? size.y = text->PreferredHeight() : size.x = text->PreferredWidth();
    }
    return size * Vec2(child.LocalScale());
}

template <class Function>
void ForEachVisible(const Object& row, Function&& function) {
    for (Object* child : row.Children()) {
        if (child->IsLocallyActive() && !child->IsDestroyed() && child->GetLayoutRect()) function(*child);
    }
}

}  // namespace

void StackLayout::Describe(Type<StackLayout>& type) {
    type.Fields<&StackLayout::spacing, &StackLayout::margin, &StackLayout::align, &StackLayout::isVertical>();
}

Vec2 StackLayout::PreferredSize() const {
    Vec2 extent(0);
    const int along = isVertical, across = !isVertical;
    int count = 0;
    ForEachVisible(GetObject(), [&](const Object& child) {
        const Vec2 size = SizeOf(child, isVertical);
        extent[along] += size[along];
        extent[across] = std::max(extent[across], size[across]);
        ++count;
    });
    // Three children have two gaps. The maximum keeps an empty stack from counting -1 gaps.
    extent[along] += spacing * float(std::max(count - 1, 0));
    return extent + Vec2(margin.x + margin.z, margin.y + margin.w);
}

void StackLayout::ArrangeChildren() {
    const Rect area = GetObject().GetLayoutRect()->LocalRect();
    // In a row 300 wide starting at x = -150, with margins of 10, spacing 20 and two children of
    // 80, 100 units are free. Centred, the first edge is -150 + 10 + 50 = -90.
    const Vec2 freeSpace = area.size - PreferredSize();
    const float share = align == Align::Left ? 0 : align == Align::Center ? 0.5f : 1;
    const int along = isVertical;
    // The left edge of the next child or, in a column, its top edge.
    float nextEdge =
        isVertical ? area.Max().y - margin.w - freeSpace.y * share : area.min.x + margin.x + freeSpace.x * share;
    ForEachVisible(GetObject(), [&](Object& child) {
        const float size = SizeOf(child, isVertical)[along];
        const float scale = child.LocalScale()[along];
        LayoutRect& rect = *child.GetLayoutRect();
        // SizeOf includes the child's scale but the rect doesn't, so it is divided out again. A
        // scale of 0 can't be.
        if (child.Get<Text>() && scale != 0) {
            Vec2 newSize = rect.Size();
            newSize[along] = size / scale;
            rect.SetSize(newSize);
        }
        Vec3 position = child.LocalPosition();
        position[along] = isVertical ? nextEdge - size * (1 - rect.Pivot().y) : nextEdge + size * rect.Pivot().x;
        nextEdge += isVertical ? -size - spacing : size + spacing;
        if (position != child.LocalPosition()) child.SetLocalPosition(position);
    });
}

void StackLayout::LateUpdate() {
    const Canvas* canvas = GetObject().GetInParents<Canvas>();
    if (!canvas || canvas->IsActive()) ArrangeChildren();
}

}  // namespace Corvane::Engine
