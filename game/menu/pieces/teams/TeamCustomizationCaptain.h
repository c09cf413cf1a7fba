#pragma once

#include "engine/ui/Widgets.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// The captain's armband, which the player can drag to another footballer's row. The list scrolls when the armband is
/// near its upper or lower edge.
class TeamCustomizationCaptain : public Component, public PressHandler, public DragHandler {
public:
    static void Describe(Type<TeamCustomizationCaptain>& type);

    /// Sets the number of equally tall rows in the armband's parent.
    void Setup(int newRowCount) { rowCount = newRowCount; }
    void SetCurrentCaptain(int row);
    void SetDraggable(bool value) { isDraggable = value; }

    Event<int> Dragged;  ///< raised every frame during a drag, with the row below the armband
    Event<int> Dropped;  ///< raised when the drag ends, with the captain's row

    void OnPointerDown(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnDisable() override { dragFingerId.reset(); }
    void Update() override;

private:
    float RowHeight() const { return GetObject().Parent()->GetLayoutRect()->Size().y / float(rowCount); }
    float RowCenterY(int row) const { return -RowHeight() * (float(row) + 0.5f); }
    int ClosestRow() const;
    float DraggedPositionY() const;
    float DistanceOutsideList() const;
    void ScrollAtEdge(float dt);
    float PositionY() const { return GetObject().GetLayoutRect()->Position().y; }
    void SetPositionY(float y);

    int rowCount = 1, captainRow = 0;
    std::optional<int> dragFingerId;
    Vec2 fingerPosition{0};  // in screen coordinates
    float scale = 1;
    float settleAnimationRemaining = 0;  // decreases from 1 to 0 after the drag
    bool isDraggable = true;
};

}  // namespace Corvane::KeldarFootball
