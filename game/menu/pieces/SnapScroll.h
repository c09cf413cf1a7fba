#pragma once

#include "engine/ui/Widgets.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// A row of items that can be dragged and flung. It stops with an item at the centre, which is then selected. The items
/// are its children, unless a derived class overrides Place.
class SnapScroll : public Component, public DragHandler {
public:
    static void Describe(Type<SnapScroll>& type);

    /// Keeps the selection if that item still exists.
    void SetCount(int howMany);
    int Count() const { return count; }
    void SelectCellByIndex(int index, bool audio, float seconds);
    /// -1 if there are no items.
    int SelectedIndex() const { return count == 0 ? -1 : selected; }

    Event<int> Selected;  ///< an item was tapped, or the row stops there
    Event<int> Focused;   ///< an item passes the centre

    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;
    void OnDisable() override;
    void LateStep() override;

protected:
    virtual void Place();

    float cellWidth = 274;  ///< distance between two items
    float position = 0;     ///< index at the centre, with fractions

private:
    void Arrange();
    void Settle(float speed);

    int count = 0, selected = 0, focused = -1;
    bool isDragged = false;
    float speed = 0, pulled = 0;  ///< of the drag: in items per second; in items during this frame
    struct Way {
        float from = 0, to = 0, seconds = 0;
        float share = 1;
    } way;
};

}  // namespace Corvane::KeldarFootball
