#include "engine/ui/Widgets.h"

namespace Corvane::Engine {

namespace {

const ComponentRegistration<ScrollView> kScrollView;
const ComponentRegistration<ScrollWithGradients> kScrollWithGradients;

/// The content's rectangle in the local coordinates of the view.
Rect ContentArea(const Object& content) {
    const LayoutRect& rect = *content.GetLayoutRect();
    const Vec2 scale(content.LocalScale());
    return {rect.PivotInParent() + rect.LocalRect().min * scale, rect.Size() * scale};
}

// Rubber-band effect: the further the content is dragged past its end, the less it follows the finger.
constexpr float kElasticity = 0.55f;
float RubberBand(float pull, float view) { return pull * kElasticity * view / (view + std::abs(pull) * kElasticity); }
/// The inverse of RubberBand(): how far the finger was dragged if the content is `gap` past its end.
float InverseRubberBand(float gap, float view) {
    const float overscroll = std::min(std::abs(gap), view * 0.95f);
    return std::copysign(overscroll * view / (view - overscroll) / kElasticity, gap);
}

}  // namespace

void ScrollView::Describe(Type<ScrollView>& type) {
    type.Fields<&ScrollView::content, &ScrollView::horizontal, &ScrollView::vertical>();
    type.Action("ScrollTo", &ScrollView::ScrollTo);
}

// ---- Position ----

Vec2 ScrollView::ScrollRange() const {
    return glm::max(ContentArea(*content).size - GetObject().GetLayoutRect()->Size(), Vec2(0));
}

Vec2 ScrollView::Overscroll() const {
    const Rect view = GetObject().GetLayoutRect()->LocalRect(), inner = ContentArea(*content);
    const Vec2 low = inner.min - view.min, high = inner.Max() - view.Max();
    Vec2 gap(0);
    for (const int axis : {0, 1}) {
        if (inner.size[axis] <= view.size[axis]) {
            // Align content that is smaller than the view to the upper left.
            gap[axis] = axis == 0 ? low.x : high.y;
        } else if (low[axis] > 0) {
            gap[axis] = low[axis];
        } else if (high[axis] < 0) {
            gap[axis] = high[axis];
        }
    }
    return gap;
}

Vec2 ScrollView::NormalizedPosition() const {
    constexpr float kNear = 0.01f;  // tolerance in layout units, so that the ends are exactly 0 or 1
    Vec2 position(0, 1);
    const Vec2 range = ScrollRange();
    const Vec2 hidden = GetObject().GetLayoutRect()->LocalRect().min - ContentArea(*content).min;
    for (const int axis : {0, 1}) {
        if (range[axis] <= 0) continue;
        const bool isAtEnd = std::abs(hidden[axis] - range[axis]) < kNear;
        position[axis] = isAtEnd ? 1 : std::abs(hidden[axis]) < kNear ? 0 : hidden[axis] / range[axis];
    }
    return position;
}

void ScrollView::SetNormalizedPosition(Vec2 position) {
    velocity = Vec2(0);
    const Vec2 range = ScrollRange();
    const Vec2 step = GetObject().GetLayoutRect()->LocalRect().min - position * range - ContentArea(*content).min;
    for (const int axis : {0, 1}) {
        if (range[axis] > 0) MoveContent(axis, step[axis]);
    }
}

void ScrollView::MoveContent(int axis, float distance) {
    Vec2 position = content->GetLayoutRect()->Position();
    position[axis] += distance;
    content->GetLayoutRect()->SetPosition(position);
}

// ---- Dragging ----

void ScrollView::OnDragPossible(const PointerEvent&) { velocity = Vec2(0); }
void ScrollView::OnBeginDrag(const PointerEvent&) { isDragging = true; }

void ScrollView::OnDrag(const PointerEvent& event) {
    if (!isDragging) return;
    const Object& object = GetObject();
    const Vec2 step = ScreenToLocal(object, event.position) - ScreenToLocal(object, event.position - event.delta);
    const Vec2 view = glm::max(object.GetLayoutRect()->Size(), Vec2(1));
    const Vec2 before = content->GetLayoutRect()->Position();
    for (const int axis : {0, 1}) {
        if (!CanScroll(axis)) continue;
        const float gap = Overscroll()[axis];
        MoveContent(axis, step[axis] + InverseRubberBand(gap, view[axis]) - gap);
        const float pull = Overscroll()[axis];
        MoveContent(axis, RubberBand(pull, view[axis]) - pull);
    }
    dragDelta += content->GetLayoutRect()->Position() - before;
}

void ScrollView::OnEndDrag(const PointerEvent& event) {
    isDragging = false;
    if (event.isCancelled) velocity = Vec2(0);
}

void ScrollView::OnDisable() {
    isDragging = false;
    velocity = Vec2(0);
}

// ---- Motion ----

void ScrollView::LateUpdate() {
    if (isDragging) {
        // The weight of the newest frame in the average velocity. High enough that the content doesn't keep scrolling
        // if the finger rests before it is lifted.
        constexpr float kNewest = 0.3f;
        velocity = glm::mix(velocity, dragDelta / GetWorld().clock.RealDeltaTime(), kNewest);
    } else {
        ApplyInertia(0);
        ApplyInertia(1);
    }
    dragDelta = Vec2(0);
    const Vec2 position = NormalizedPosition();
    if (position == lastNormalizedPosition) return;
    lastNormalizedPosition = position;
    positionChanged.Raise(position);
}

void ScrollView::ApplyInertia(int axis) {
    constexpr float kRest = 5, kNear = 0.2f;  // speed and distance below which the content stops
    constexpr float kSlowing = 0.135f;        // fraction of the speed that remains after one second
    const float time = GetWorld().clock.RealDeltaTime();
    float& speed = velocity[axis];
    if (!CanScroll(axis)) return void(speed = 0);
    const float gap = Overscroll()[axis];
    if (gap == 0) {
        speed = std::abs(speed) < kRest ? 0 : speed * std::pow(kSlowing, time);
        if (speed != 0) MoveContent(axis, speed * time);
    } else if (std::abs(gap) < kNear && std::abs(speed) < kRest) {
        speed = 0;
        MoveContent(axis, -gap);
    } else {  // a critically damped spring
        constexpr float kStiffness = 20;
        const float fade = std::exp(-kStiffness * time);
        const float change = speed + kStiffness * gap;
        speed = (speed - kStiffness * change * time) * fade;
        MoveContent(axis, (gap + change * time) * fade - gap);
    }
}

// ---- Fades at the ends ----

void ScrollWithGradients::LateUpdate() {
    constexpr float kLength = 70;   // in layout units
    constexpr float kShare = 0.1f;  // fraction of the scroll range over which a fade appears
    const ScrollView& list = *GetObject().Get<ScrollView>();
    Clip2D& clip = *GetObject().Get<Clip2D>();
    const float full = list.ScrollRange().y > 0 ? kLength : 0, position = list.NormalizedPosition().y;
    clip.fadeAbove = full * Clamp01((1 - position) / kShare);
    clip.fadeBelow = full * Clamp01(position / kShare);
}

}  // namespace Corvane::Engine
