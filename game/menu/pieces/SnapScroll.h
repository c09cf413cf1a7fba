#pragma once

#include "engine/ui/Widgets.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// A row of cells that the player can drag or fling. When released, the row snaps to the nearest cell, which becomes
/// selected.
class SnapScroll : public Component, public DragHandler {
public:
    static void Describe(Type<SnapScroll>& type);

    /// Sets the number of cells. Keeps the selection if the selected cell still exists.
    void SetCellCount(int newCount);
    int CellCount() const { return cellCount; }
    void SelectCellByIndex(int index, bool playSound, float duration);
    /// The index of the selected cell, or -1 if there are no cells.
    int SelectedIndex() const { return cellCount == 0 ? -1 : selectedIndex; }

    Event<int> CellSelected;  ///< raised when a cell is selected; after a drag, as soon as the finger is lifted
    Event<int> CellCentered;  ///< raised when a cell passes the centre

    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;
    void OnDisable() override;
    void LateUpdate() override;

protected:
    virtual void LayOutCells();

    float cellWidth = 274;     ///< distance between two cells
    float scrollPosition = 0;  ///< fractional index of the cell at the centre

private:
    void ApplyScrollPosition();
    void SnapToCell(float flingSpeed);

    int cellCount = 0, selectedIndex = 0, centeredIndex = -1;
    bool isDragging = false;
    /// The drag speed in cells per second, and the distance dragged since the last frame, in cells.
    float dragSpeed = 0, dragDelta = 0;
    struct ScrollAnimation {
        float from = 0, to = 0, duration = 0;
        float progress = 1;
    } scrollAnimation;
};

}  // namespace Corvane::KeldarFootball
