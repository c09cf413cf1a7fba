#pragma once

#include "game/elders/menu/SelectTeamScrollCell.h"
#include "game/menu/pieces/SnapScroll.h"

namespace Corvane::KeldarFootball {

/// A strip of cells to choose from. A tap brings a cell to the middle too. Only as many cells are made as can be seen.
class SelectTeamScrollRect : public SnapScroll {
public:
    static void Describe(Type<SelectTeamScrollRect>& type);

    /// `unlocked`: how many of them, from the first on, a line joins.
    void UpdateData(std::vector<ScrollViewCellData> data, int unlocked);

private:
    /// Cells that fit beside each other; two more are on their way in or out.
    static constexpr int kSlots = 7, kCells = kSlots + 2;

    void MakeCells();
    void Place() override;
    void PlaceLines();

    Asset<Template> cell;
    Ref<Object> bgLine, bgLine2;  ///< behind what is unlocked; behind the rest

    std::vector<ScrollViewCellData> items;
    std::vector<Ref<SelectTeamScrollCell>> cells;
    int unlocked = 0;
    bool isNew = false;  ///< the cells still show other items
};

}  // namespace Corvane::KeldarFootball
