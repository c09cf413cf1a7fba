#pragma once

#include "game/legacy/menu/SelectTeamScrollCell.h"
#include "game/menu/pieces/SnapScroll.h"

namespace Corvane::KeldarFootball {

/// A scrollable strip of selectable cells. Tapping a cell scrolls it to the middle. Cells are reused, so there are only
/// enough for the visible items.
class SelectTeamScrollRect : public SnapScroll {
public:
    static void Describe(Type<SelectTeamScrollRect>& type);

    /// Sets the items. The first `numUnlocked` cells are connected by a line.
    void UpdateData(std::vector<ScrollViewCellData> data, int numUnlocked);

private:
    /// The number of visible cells. Two more cells are needed for items that are scrolling in or out.
    static constexpr int kVisibleCells = 7, kCellCount = kVisibleCells + 2;

    void CreateCells();
    void LayOutCells() override;
    void PositionLines();

    Asset<Template> cellTemplate;
    Ref<Object> bgLine, bgLine2;  ///< lines behind the unlocked and the locked cells

    std::vector<ScrollViewCellData> items;
    std::vector<Ref<SelectTeamScrollCell>> cells;
    int unlockedCount = 0;
    bool hasNewItems = false;  ///< true while the cells still show the previous items
};

}  // namespace Corvane::KeldarFootball
