#pragma once

#include "engine/ui/Widgets.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// A row of items that can be dragged and flung. When released, it moves on to the nearest item, which is selected
/// immediately. The items are the object's children, unless a derived class overrides the layout.
class SnapScroll : public Component, public DragHandler {
public:
    static void Describe(Type<SnapScroll>& type);

    /// Keeps the selection if the selected item still exists.
    void SetCount(int itemCount);
    int Count() const { return count; }
    void SelectCellByIndex(int index, bool audio, float seconds);
    /// -1 if there are no items.
    int SelectedIndex() const { return count == 0 ? -1 : selected; }

    Event<int> Selected;  ///< raised when an item is selected; after a drag, as soon as the finger is lifted
    Event<int> Focused;   ///< raised when an item passes the centre

    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;
    void OnDisable() override;
    void LateUpdate() override;

protected:
    virtual void LayOutItems();

    float cellWidth = 274;  ///< distance between two items
    float position = 0;     ///< fractional index of the item at the centre

private:
    void UpdateLayout();
    void SnapToItem(float flingSpeed);

    int count = 0, selected = 0, focused = -1;
    bool isDragged = false;
    /// Drag speed in items per second, and distance dragged in this frame, in items.
    float dragSpeed = 0, dragDelta = 0;
    struct ScrollAnimation {
        float from = 0, to = 0, seconds = 0;
        float progress = 1;
    } scrollAnimation;
};

}  // namespace Corvane::KeldarFootball
