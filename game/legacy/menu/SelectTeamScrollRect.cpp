/*
 * Shows a list of any length with a fixed pool of nine cells. UpdateData stores the items, fills
 * the pool once and passes the item count to the base class. LayOutCells then assigns cells to the
 * items around the scroll position and stretches the two background lines to match.
 */
#include "game/legacy/menu/SelectTeamScrollRect.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<SelectTeamScrollRect> kSelectTeamScrollRect;
}

void SelectTeamScrollRect::Describe(Type<SelectTeamScrollRect>& type) {
    type.Base<SnapScroll>();
    type.Fields<&SelectTeamScrollRect::cellTemplate>();
    type.Field("line", &SelectTeamScrollRect::bgLine);
    type.Field("lockedLine", &SelectTeamScrollRect::bgLine2);
}

void SelectTeamScrollRect::UpdateData(std::vector<ScrollViewCellData> newItems, int unlockedItemCount) {
    items = std::move(newItems);
    unlockedCount = unlockedItemCount;
    // Forces new content even where a cell keeps its index, since that index may now stand for a
    // different item.
    areCellsOutdated = true;
    CreateCells();
    SetCellCount(int(items.size()));
}

void SelectTeamScrollRect::CreateCells() {
    while (cells.size() < size_t(kCellCount)) {
        auto* newCell = GetWorld().Spawn(cellTemplate.Address(), &GetObject())->Get<SelectTeamScrollCell>();
        // The cell passes the index it has when pressed, so one subscription stays correct however
        // often the cell is reused.
        newCell->Pressed.Subscribe(this, [this](int index) {
            constexpr float kSeconds = 0.4f;
            SelectCellByIndex(index, true, kSeconds);
        });
        cells.emplace_back(newCell);
    }
}

/// Positions the visible cells. When an item scrolls out of view, its cell is reused for the item that scrolls in.
void SelectTeamScrollRect::LayOutCells() {
    const int middle = int(std::round(scrollPosition));
    for (int i = middle - kCellCount / 2; i <= middle + kCellCount / 2; ++i) {
        // Nine consecutive indices give nine different cells. Adding kCellCount keeps negative
        // indices in range: -2 % 9 is -2, which becomes cell 7.
        SelectTeamScrollCell& visibleCell = *cells[size_t((i % kCellCount + kCellCount) % kCellCount)];
        const bool exists = i >= 0 && i < CellCount();
        visibleCell.GetObject().SetActive(exists);
        if (!exists) continue;
        if (areCellsOutdated || visibleCell.Index() != i) visibleCell.UpdateContent(i, items[size_t(i)]);
        // The item at the scroll position lands at 0.5, and each step away adds or subtracts 1/7.
        visibleCell.UpdatePosition((float(i) - scrollPosition) / kVisibleCellCount + 0.5f,
                                   cellWidth * kVisibleCellCount);
        visibleCell.SetSelected(i == SelectedIndex());
    }
    areCellsOutdated = false;
    LayOutLines();
}

void SelectTeamScrollRect::LayOutLines() {
    const auto stretchLine = [this](Object& line, int first, int last) {
        line.SetActive(last > first);
        LayoutRect& rect = *line.GetLayoutRect();
        rect.SetPosition({(float(first) - scrollPosition) * cellWidth, rect.Position().y});
        rect.SetSize({float(last - first) * cellWidth, rect.Size().y});
    };
    // The lines meet at the last unlocked cell. With 10 items, 4 of them unlocked, the first line
    // spans 0 to 3 and the second 3 to 9. The inner max keeps the clamp bounds valid when there
    // are no items and last is -1.
    const int last = CellCount() - 1, lastOpen = std::clamp(unlockedCount - 1, 0, std::max(last, 0));
    stretchLine(*bgLine, 0, lastOpen);
    stretchLine(*bgLine2, lastOpen, last);
}

}  // namespace Corvane::KeldarFootball
