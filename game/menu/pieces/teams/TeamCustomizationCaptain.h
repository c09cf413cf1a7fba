#pragma once

#include "engine/ui/Widgets.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// The captain's armband, which the player can drag to another footballer's row. Near the upper and lower edge, the
/// list scrolls.
class TeamCustomizationCaptain : public Component, public PressHandler, public DragHandler {
public:
    static void Describe(Type<TeamCustomizationCaptain>& type);

    /// `count`: number of rows, which share the height of the armband's parent.
    void Setup(int count) { rows = count; }
    void SetCurrentCaptain(int row);
    void SetMovable(bool value) { isMovable = value; }

    Event<int> dragged;  ///< raised every frame of a drag, with the row below
    Event<int> dropped;  ///< raised with the new row

    void OnPointerDown(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnDisable() override { dragFinger.reset(); }
    void Update() override;

private:
    float RowHeight() const { return GetObject().Parent()->GetRect()->Size().y / float(rows); }
    float RowY(int row) const { return -RowHeight() * (float(row) + 0.5f); }
    int ClosestRow() const;
    float DraggedHeight() const;
    float DistanceBeyondList() const;
    void ScrollAtEdge(float dt);
    float Height() const { return GetObject().GetRect()->Position().y; }
    void SetHeight(float height);

    int rows = 1, captainRow = 0;
    std::optional<int> dragFinger;
    Vec2 fingerPosition{0};  // on the screen
    float scale = 1;
    float settleProgress = 0;  // from 1 to 0 after the drag
    bool isMovable = true;
};

}  // namespace Corvane::KeldarFootball
