#pragma once

#include "game/menu/pieces/SelectTeamScrollCell.h"

namespace Corvane::KeldarFootball {

/// A strip of cells that a finger drags and throws. It comes to rest with one of them in the middle: that one is
/// selected. A tap brings a cell there too. Only as many cells are made as can be seen.
class SelectTeamScrollRect : public Component, public DragHandler {
public:
    static void Describe(Type<SelectTeamScrollRect>& type);

    /// `unlocked`: how many of them, from the first on, a line joins. The selection stays while there is such an item.
    void UpdateData(std::vector<ScrollViewCellData> data, int unlocked);
    void SelectCellByIndex(int index, bool audio, float seconds);
    /// -1 without items.
    int SelectedIndex() const { return items.empty() ? -1 : selected; }

    Event<int> Selected;  ///< it has been tapped, or the strip comes to rest there
    Event<int> Focused;   ///< it passes the middle

    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;
    void OnDisable() override;
    void LateStep() override;

private:
    /// Cells that fit beside each other; two more are on their way in or out.
    static constexpr int kSlots = 7, kCells = kSlots + 2;

    void MakeCells();
    void Place(bool isNew);
    void PlaceLines();
    void Settle(float speed);

    Asset<Template> cell;
    Ref<Object> bgLine, bgLine2;  ///< behind what is unlocked; behind the rest
    float cellWidth = 274;

    std::vector<ScrollViewCellData> items;
    std::vector<Ref<SelectTeamScrollCell>> cells;
    int selected = 0, unlocked = 0, focused = -1;
    float position = 0;  ///< the item in the middle
    bool isDragged = false;
    float speed = 0, pulled = 0;  ///< by the finger: items a second; items in this frame
    struct Way {
        float from = 0, to = 0, seconds = 0;
        float share = 1;
    } way;
};

}  // namespace Corvane::KeldarFootball
