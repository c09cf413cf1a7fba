#include "game/legacy/menu/SelectTeamScrollRect.h"

namespace Corvane::KeldarFootball {

namespace {
const Register<SelectTeamScrollRect> kSelectTeamScrollRect;
}

void SelectTeamScrollRect::Describe(Type<SelectTeamScrollRect>& type) {
    type.Base<SnapScroll>();
    type.Fields<&SelectTeamScrollRect::cell>();
    type.Field("line", &SelectTeamScrollRect::bgLine);
    type.Field("lockedLine", &SelectTeamScrollRect::bgLine2);
}

void SelectTeamScrollRect::UpdateData(std::vector<ScrollViewCellData> data, int numUnlocked) {
    items = std::move(data);
    unlocked = numUnlocked;
    isNew = true;
    MakeCells();
    SetCount(int(items.size()));
}

void SelectTeamScrollRect::MakeCells() {
    while (cells.size() < size_t(kCells)) {
        auto* newCell = GetWorld().Spawn(cell.Address(), &GetObject())->Get<SelectTeamScrollCell>();
        newCell->Pressed.Subscribe(this, [this](int index) {
            constexpr float kSeconds = 0.4f;
            SelectCellByIndex(index, true, kSeconds);
        });
        cells.emplace_back(newCell);
    }
}

/// Positions the cells. When an item scrolls out of view, its cell is reused for the item that enters.
void SelectTeamScrollRect::Place() {
    const int middle = int(std::round(position));
    for (int i = middle - kCells / 2; i <= middle + kCells / 2; ++i) {
        SelectTeamScrollCell& visibleCell = *cells[size_t((i % kCells + kCells) % kCells)];
        const bool exists = i >= 0 && i < Count();
        visibleCell.GetObject().SetActive(exists);
        if (!exists) continue;
        if (isNew || visibleCell.Index() != i) visibleCell.UpdateContent(i, items[size_t(i)]);
        visibleCell.UpdatePosition((float(i) - position) / kSlots + 0.5f, cellWidth * kSlots);
        visibleCell.SetSelected(i == SelectedIndex());
    }
    isNew = false;
    PlaceLines();
}

void SelectTeamScrollRect::PlaceLines() {
    const auto stretchLine = [this](Object& line, int first, int last) {
        line.SetActive(last > first);
        Rect& rect = *line.GetRect();
        rect.SetPosition({(float(first) - position) * cellWidth, rect.Position().y});
        rect.SetSize({float(last - first) * cellWidth, rect.Size().y});
    };
    const int last = Count() - 1, lastOpen = std::clamp(unlocked - 1, 0, std::max(last, 0));
    stretchLine(*bgLine, 0, lastOpen);
    stretchLine(*bgLine2, lastOpen, last);
}

}  // namespace Corvane::KeldarFootball
