#pragma once

#include "game/legacy/menu/SelectTeamScrollCell.h"
#include "game/menu/pieces/SnapScroll.h"

namespace Corvane::KeldarFootball {

/// A scrollable strip of selectable cells. Tapping a cell scrolls it to the middle. Cells that leave the visible area
/// are reused for other items.
class SelectTeamScrollRect : public SnapScroll {
public:
    static void Describe(Type<SelectTeamScrollRect>& type);

    /// Sets the items. `unlockedItemCount` is the number of unlocked items, which come first.
    void UpdateData(std::vector<ScrollViewCellData> newItems, int unlockedItemCount);

private:
    /// The number of visible cells, and the total number of cells. The two extra cells show items that are scrolling in
    /// or out.
    static constexpr int kVisibleCellCount = 7, kCellCount = kVisibleCellCount + 2;

    void CreateCells();
    void LayOutCells() override;
    void LayOutLines();

    Asset<Template> cellTemplate;
    Ref<Object> bgLine, bgLine2;  ///< lines behind the unlocked and the locked cells

    std::vector<ScrollViewCellData> items;
    std::vector<Ref<SelectTeamScrollCell>> cells;
    int unlockedCount = 0;
    bool areCellsOutdated = false;  ///< true while the cells still show the previous items
};

}  // namespace Corvane::KeldarFootball
