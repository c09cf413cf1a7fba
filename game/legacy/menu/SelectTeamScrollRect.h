#pragma once

#include "game/legacy/menu/SelectTeamScrollCell.h"
#include "game/menu/pieces/SnapScroll.h"

namespace Corvane::KeldarFootball {

/// A scrollable strip of selectable cells. Tapping a cell also scrolls it to the middle. Cells are reused, so only the
/// visible ones exist.
class SelectTeamScrollRect : public SnapScroll {
public:
    static void Describe(Type<SelectTeamScrollRect>& type);

    /// The first `numUnlocked` cells are connected by a line.
    void UpdateData(std::vector<ScrollViewCellData> data, int numUnlocked);

private:
    /// The number of visible cells. Two more are scrolling in or out.
    static constexpr int kVisibleCells = 7, kCellCount = kVisibleCells + 2;

    void CreateCells();
    void LayOutCells() override;
    void PositionLines();

    Asset<Template> cell;
    Ref<Object> bgLine, bgLine2;  ///< lines behind the unlocked and the locked cells

    std::vector<ScrollViewCellData> items;
    std::vector<Ref<SelectTeamScrollCell>> cells;
    int unlockedCount = 0;
    bool hasNewItems = false;  ///< true while the cells still show the previous items
};

}  // namespace Corvane::KeldarFootball
