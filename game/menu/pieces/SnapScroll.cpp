/*
 * Moves a row of child objects so that the fractional index `scrollPosition` is at the centre. A
 * drag changes this index directly, while SelectCellByIndex jumps or starts an eased movement that
 * LateUpdate carries on. ApplyScrollPosition calls the virtual LayOutCells first and then reports
 * a change of the centred cell, so listeners are called after the layout.
 */
#include "game/menu/pieces/SnapScroll.h"

#include "game/foundation/sound/Audio.h"

namespace Corvane::KeldarFootball {

namespace {

const ComponentRegistration<SnapScroll> kSnapScroll;

// Starts and ends slowly: 0.25 gives 0.0625, and 0.75 gives 0.9375.
float EaseInOutCubic(float t) { return t < 0.5f ? 4 * t * t * t : 1 - std::pow(2 - 2 * t, 3.0f) / 2; }

}  // namespace

void SnapScroll::Describe(Type<SnapScroll>& type) { type.Fields<&SnapScroll::cellWidth>(); }

void SnapScroll::SetCellCount(int newCount) {
    cellCount = newCount;
    // Makes CellCentered go out again for the new cells, even if the centred index stays the same.
    centeredIndex = -1;
    if (selectedIndex >= cellCount) selectedIndex = 0, scrollPosition = 0, scrollAnimation.progress = 1;
    ApplyScrollPosition();
}

void SnapScroll::SelectCellByIndex(int index, bool playSound, float duration) {
    if (cellCount == 0) return;
    if (playSound) AudioManager::PlayClickSound();
    selectedIndex = std::clamp(index, 0, cellCount - 1);
    // Without a duration, progress starts at 1, which keeps LateUpdate from dividing by zero.
    scrollAnimation = {scrollPosition, float(selectedIndex), duration, duration > 0 ? 0.0f : 1.0f};
    if (duration <= 0) scrollPosition = float(selectedIndex);
    ApplyScrollPosition();
    CellSelected.Raise(selectedIndex);
}

// ---- Dragging ----

void SnapScroll::OnBeginDrag(const PointerEvent&) {
    isDragging = true, scrollAnimation.progress = 1, dragSpeed = dragDelta = 0;
}

void SnapScroll::OnDrag(const PointerEvent& event) {
    constexpr float kMaxOvershoot = 0.4f;
    const float scale = GetObject().GetInParents<Canvas>()->ScaleFactor();
    const float moved = -event.delta.x / scale / cellWidth;
    // The inner max keeps the upper limit above the lower one when there are no cells.
    scrollPosition =
        std::clamp(scrollPosition + moved, -kMaxOvershoot, float(std::max(cellCount - 1, 0)) + kMaxOvershoot);
    dragDelta += moved;
}

void SnapScroll::OnEndDrag(const PointerEvent&) {
    // OnDisable may already have ended the drag, and the row must not snap twice.
    if (isDragging) SnapToCell(dragSpeed);
}

void SnapScroll::OnDisable() {
    if (isDragging) SnapToCell(0);
}

/// Scrolls to the nearest cell and selects it. The faster the fling, the farther the row scrolls.
void SnapScroll::SnapToCell(float flingSpeed) {
    constexpr float kFlingTime = 0.25f, kMinTime = 0.25f, kMaxTime = 0.7f, kTimePerItem = 0.08f;
    isDragging = false;
    // From 1.6 at 12 cells per second, the target is round(1.6 + 3) = 5, and the animation takes
    // 3.4 * 0.08 = 0.272 seconds.
    const float targetIndex = std::round(scrollPosition + flingSpeed * kFlingTime);
    SelectCellByIndex(int(targetIndex), false,
                      std::clamp(std::abs(targetIndex - scrollPosition) * kTimePerItem, kMinTime, kMaxTime));
}

// ---- Layout ----

void SnapScroll::LateUpdate() {
    const float dt = GetWorld().clock.RealDeltaTime();
    // If no time has passed, dragDelta is kept for the next frame.
    if (isDragging && dt > 0) dragSpeed = Lerp(dragSpeed, std::exchange(dragDelta, 0.0f) / dt, 0.5f);
    if (scrollAnimation.progress < 1) {
        scrollAnimation.progress = std::min(scrollAnimation.progress + dt / scrollAnimation.duration, 1.0f);
        scrollPosition = Lerp(scrollAnimation.from, scrollAnimation.to, EaseInOutCubic(scrollAnimation.progress));
    }
    if (cellCount > 0) ApplyScrollPosition();
}

void SnapScroll::ApplyScrollPosition() {
    LayOutCells();
    const int centered = std::clamp(int(std::round(scrollPosition)), 0, std::max(cellCount - 1, 0));
    if (cellCount > 0 && std::exchange(centeredIndex, centered) != centered) CellCentered.Raise(centered);
}

void SnapScroll::LayOutCells() {
    float item = 0;
    for (Object* child : GetObject().Children())
        child->GetLayoutRect()->SetPosition({(item++ - scrollPosition) * cellWidth, 0});
}

}  // namespace Corvane::KeldarFootball
