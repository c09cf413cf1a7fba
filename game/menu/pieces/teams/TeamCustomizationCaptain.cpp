#include "game/menu/pieces/teams/TeamCustomizationCaptain.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<TeamCustomizationCaptain> kTeamCustomizationCaptain;
constexpr float kFollowSpeed = 20, kSettleSpeed = 4, kScrollSpeed = 6, kMaxScale = 1.2f;
}  // namespace

void TeamCustomizationCaptain::Describe(Type<TeamCustomizationCaptain>&) {}

void TeamCustomizationCaptain::SetCurrentCaptain(int row) {
    dragFingerId.reset();
    settleAnimationRemaining = 0;
    scale = 1;
    captainRow = row;
    SetPositionY(RowCenterY(row));
}

// ---- Dragging ----

void TeamCustomizationCaptain::OnPointerDown(const PointerEvent& event) {
    if (dragFingerId || !isDraggable) return;
    dragFingerId = event.fingerId;
    fingerPosition = event.position;
}

void TeamCustomizationCaptain::OnDrag(const PointerEvent& event) {
    if (dragFingerId == event.fingerId) fingerPosition = event.position;
}

/// Called when the player drops the armband. Makes the footballer in the closest row the captain, unless the system has
/// cancelled the touch.
void TeamCustomizationCaptain::OnPointerUp(const PointerEvent& event) {
    if (dragFingerId != event.fingerId) return;
    dragFingerId.reset();
    settleAnimationRemaining = 1;
    if (!event.isCancelled) captainRow = ClosestRow();
    Dropped.Raise(captainRow);
}

/// The finger's distance from the visible rows: positive above them, negative below them, and 0 over them.
float TeamCustomizationCaptain::DistanceOutsideList() const {
    const Object& list = GetObject().GetInParents<ScrollView>()->GetObject();
    const Rect view = list.GetLayoutRect()->LocalRect();
    const float height = ScreenToLocal(list, fingerPosition).y, half = RowHeight() / 2;
    return height - std::clamp(height, view.min.y + half, view.Max().y - half);
}

/// The vertical position of the dragged armband, clamped to the visible part of the list.
float TeamCustomizationCaptain::DraggedPositionY() const {
    const LayoutRect& rect = *GetObject().GetLayoutRect();
    const float anchor = rect.PivotInParent().y - rect.Position().y;
    return ScreenToLocal(*GetObject().Parent(), fingerPosition).y - DistanceOutsideList() - anchor;
}

void TeamCustomizationCaptain::ScrollAtEdge(float dt) {
    ScrollView& list = *GetObject().GetInParents<ScrollView>();
    const float scrollRange = list.ScrollRange().y, distance = DistanceOutsideList() * kScrollSpeed * dt;
    if (scrollRange > 0 && distance != 0) list.ScrollTo(Clamp01(list.NormalizedPosition().y + distance / scrollRange));
}

// ---- Position ----

/// The index of the row closest to the dragged armband. Halfway between two rows, the upper one is chosen.
int TeamCustomizationCaptain::ClosestRow() const {
    const float row = -DraggedPositionY() / RowHeight() - 0.5f;
    return std::clamp(int(std::ceil(row - 0.5f)), 0, rowCount - 1);
}

void TeamCustomizationCaptain::SetPositionY(float y) {
    LayoutRect& rect = *GetObject().GetLayoutRect();
    rect.SetPosition({rect.Position().x, y});
}

void TeamCustomizationCaptain::Update() {
    const float dt = GetWorld().clock.RealDeltaTime();
    scale = std::clamp(scale + (dragFingerId ? dt : -dt), 1.0f, kMaxScale);
    GetObject().SetLocalScale(Vec3(scale));
    if (dragFingerId) {
        ScrollAtEdge(dt);
        const float next = Lerp(PositionY(), DraggedPositionY(), dt * kFollowSpeed);
        SetPositionY(std::clamp(next, RowCenterY(rowCount - 1), RowCenterY(0)));
        Dragged.Raise(ClosestRow());
    } else {
        settleAnimationRemaining = std::max(settleAnimationRemaining - dt * kSettleSpeed, 0.0f);
        SetPositionY(Lerp(RowCenterY(captainRow), PositionY(), settleAnimationRemaining));
    }
}

}  // namespace Corvane::KeldarFootball
