#include "engine/ui/Widgets.h"

namespace Corvane::Engine {

namespace {
const Register<ScrollView> kScrollView;
const Register<Row> kRow;
}  // namespace

void ScrollView::Describe(Type<ScrollView>& type) {
    type.Field("content", &ScrollView::content);
    type.Field("horizontal", &ScrollView::horizontal);
    type.Field("vertical", &ScrollView::vertical);
    type.Field("hasInertia", &ScrollView::hasInertia);
    type.Field("slowing", &ScrollView::slowing);
    type.Field("elasticity", &ScrollView::elasticity);
    type.Action("ScrollTo", &ScrollView::ScrollTo);
}

namespace {
/// The content's rectangle as its parent, the view, sees it.
Area Within(const Object& content) {
    const Rect& rect = *content.GetRect();
    const Vec2 scale(content.LocalScale());
    return {rect.PivotInParent() + rect.Local().min * scale, rect.Size() * scale};
}
}  // namespace

Vec2 ScrollView::Room() const { return glm::max(Within(*content).size - GetObject().GetRect()->Size(), Vec2(0)); }

Vec2 ScrollView::Gap() const {
    const Area view = GetObject().GetRect()->Local(), inner = Within(*content);
    Vec2 gap(0);
    for (const int axis : {0, 1}) {
        const float low = inner.min[axis] - view.min[axis];
        const float high = inner.Max()[axis] - view.Max()[axis];
        if (inner.size[axis] <= view.size[axis]) {
            gap[axis] = axis == 0 ? low : high;  // small content lies at the left and at the top
        } else if (low > 0) {
            gap[axis] = low;
        } else if (high < 0) {
            gap[axis] = high;
        }
    }
    return gap;
}

Vec2 ScrollView::Position() const {
    if (!content) return {0, 1};
    const Vec2 room = Room();
    const Vec2 hidden = GetObject().GetRect()->Local().min - Within(*content).min;
    return {room.x > 0 ? Clamp01(hidden.x / room.x) : 0, room.y > 0 ? Clamp01(hidden.y / room.y) : 1};
}

void ScrollView::SetPosition(Vec2 wanted) {
    if (!content) return;
    const Vec2 room = Room();
    const Vec2 step = GetObject().GetRect()->Local().min - wanted * room - Within(*content).min;
    velocity = Vec2(0);
    Move(step * Vec2(room.x > 0, room.y > 0));
}

void ScrollView::Move(Vec2 by) {
    if (by != Vec2(0)) content->GetRect()->SetPosition(content->GetRect()->Position() + by);
}

Vec2 ScrollView::OwnPoint(Vec2 screenPoint) const { return ScreenToRect(GetObject(), screenPoint); }

void ScrollView::OnPointerDown(const PointerEvent&) { velocity = Vec2(0); }

void ScrollView::OnBeginDrag(const PointerEvent& event) {
    if (!content) return;
    isDragging = true;
    dragStart = OwnPoint(event.position);
    contentStart = content->GetRect()->Position();
}

void ScrollView::OnDrag(const PointerEvent& event) {
    if (!isDragging || !content) return;
    const Vec2 size = GetObject().GetRect()->Size();
    const Vec2 axes(horizontal, vertical);
    const Vec2 before = content->GetRect()->Position();
    Move((contentStart + (OwnPoint(event.position) - dragStart) * axes) - before);
    const Vec2 gap = Gap() * axes;
    for (const int axis : {0, 1}) {  // past an end it follows less and less
        if (gap[axis] == 0 || size[axis] <= 0) continue;
        const float far = std::abs(gap[axis]);
        const float held = elasticity > 0 ? (1 - 1 / (far * 0.55f / size[axis] + 1)) * size[axis] : 0;
        Vec2 back(0);
        back[axis] = std::copysign(held, gap[axis]) - gap[axis];
        Move(back);
    }
    const Vec2 speed = (content->GetRect()->Position() - before) / GetWorld().clock.RealDelta();
    velocity = glm::mix(velocity, speed, 0.4f);
}

void ScrollView::OnEndDrag(const PointerEvent& event) {
    isDragging = false;
    if (!hasInertia || event.isCancelled) velocity = Vec2(0);
}

void ScrollView::LateStep() {
    if (!content) return;
    const float time = GetWorld().clock.RealDelta();
    if (!isDragging) {
        constexpr float kAtRest = 1;
        const Vec2 gap = Gap() * Vec2(horizontal, vertical);
        for (const int axis : {0, 1}) {
            Vec2 step(0);
            if (gap[axis] != 0) {
                velocity[axis] = 0;
                const float share = elasticity > 0 ? 1 - std::exp(-time / elasticity) : 1;
                step[axis] = -gap[axis] * (std::abs(gap[axis]) < kAtRest ? 1 : share);
            } else if (velocity[axis] != 0) {
                velocity[axis] *= std::pow(slowing, time);
                if (std::abs(velocity[axis]) < kAtRest) velocity[axis] = 0;
                step[axis] = velocity[axis] * time;
            }
            Move(step);
        }
    }
    const Vec2 position = Position();
    if (position == lastPosition) return;
    lastPosition = position;
    positionChanged.Raise(position);
}

// ---- Rows ----

void Row::Describe(Type<Row>& type) {
    type.Field("spacing", &Row::spacing);
    type.Field("margin", &Row::margin);
    type.Field("align", &Row::align);
    type.Field("isVertical", &Row::isVertical);
}

namespace {

Vec2 SizeOf(const Object& child) {
    const Graphic* graphic = child.Get<Graphic>();
    const Row* row = child.Get<Row>();
    const auto* text = dynamic_cast<const Text*>(graphic);
    if (row) return {row->PreferredWidth(), row->PreferredHeight()};
    const Vec2 size = child.GetRect()->Size() * Vec2(child.LocalScale());
    return text ? Vec2(text->PreferredWidth(), size.y) : size;
}

template <class Function>
void ForEachShown(const Object& row, Function&& function) {
    for (Object* child : row.Children()) {
        if (child->IsSwitchedOn() && !child->IsDoomed() && child->GetRect()) function(*child);
    }
}

}  // namespace

Vec2 Row::Extent() const {
    Vec2 extent(0);
    const int along = isVertical, across = !isVertical;
    float gaps = -spacing;
    ForEachShown(GetObject(), [&](const Object& child) {
        const Vec2 size = SizeOf(child);
        extent[along] += size[along];
        extent[across] = std::max(extent[across], size[across]);
        gaps += spacing;
    });
    extent[along] += std::max(gaps, 0.0f);
    return extent + Vec2(margin.x + margin.z, margin.y + margin.w);
}

void Row::Arrange() {
    const Area area = GetObject().GetRect()->Local();
    const Vec2 extent = Extent();
    const float share = align == Align::Left ? 0 : align == Align::Center ? 0.5f : 1;
    const float spare = isVertical ? area.size.y - extent.y : area.size.x - extent.x;
    float at = isVertical ? area.Max().y - margin.w - spare * share : area.min.x + margin.x + spare * share;
    ForEachShown(GetObject(), [&](Object& child) {
        const Vec2 size = SizeOf(child);
        Rect& rect = *child.GetRect();
        if (child.Get<Text>() && !isVertical) rect.SetSize({size.x, rect.Size().y});
        Vec3 place = child.LocalPosition();
        if (isVertical) {
            place.y = at - size.y * (1 - rect.Pivot().y);
            at -= size.y + spacing;
        } else {
            place.x = at + size.x * rect.Pivot().x;
            at += size.x + spacing;
        }
        if (place != child.LocalPosition()) child.SetLocalPosition(place);
    });
}

}  // namespace Corvane::Engine
