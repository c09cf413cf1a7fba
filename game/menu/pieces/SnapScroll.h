#pragma once

#include "engine/ui/Widgets.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// A line of items that a finger drags and throws. It comes to rest with one of them in the middle: that one is
/// selected. Its children are the items, unless whoever derives from it places them in another way.
class SnapScroll : public Component, public DragHandler {
public:
    static void Describe(Type<SnapScroll>& type);

    /// The selection stays while there is such an item.
    void SetCount(int howMany);
    int Count() const { return count; }
    void SelectCellByIndex(int index, bool audio, float seconds);
    /// -1 without items.
    int SelectedIndex() const { return count == 0 ? -1 : selected; }

    Event<int> Selected;  ///< it has been tapped, or the line comes to rest there
    Event<int> Focused;   ///< it passes the middle

    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;
    void OnDisable() override;
    void LateStep() override;

protected:
    virtual void Place();

    float cellWidth = 274;  ///< from one item to the next
    float position = 0;     ///< the item in the middle

private:
    void Arrange();
    void Settle(float speed);

    int count = 0, selected = 0, focused = -1;
    bool isDragged = false;
    float speed = 0, pulled = 0;  ///< by the finger: items a second; items in this frame
    struct Way {
        float from = 0, to = 0, seconds = 0;
        float share = 1;
    } way;
};

}  // namespace Corvane::KeldarFootball
