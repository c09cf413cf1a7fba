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

void SelectTeamScrollRect::UpdateData(std::vector<ScrollViewCellData> data, int howMany) {
    items = std::move(data);
    unlocked = howMany;
    isNew = true;
    MakeCells();
    SetCount(int(items.size()));
}

void SelectTeamScrollRect::MakeCells() {
    while (cells.size() < size_t(kCells)) {
        auto* made = GetWorld().Spawn(cell.Address(), &GetObject())->Get<SelectTeamScrollCell>();
        made->Pressed.Subscribe(this, [this](int index) {
            constexpr float kSeconds = 0.4f;
            SelectCellByIndex(index, true, kSeconds);
        });
        cells.emplace_back(made);
    }
}

/// Positions the cells. When an item scrolls out of view, its cell is reused for the item that enters.
void SelectTeamScrollRect::Place() {
    const int middle = int(std::round(position));
    for (int i = middle - kCells / 2; i <= middle + kCells / 2; ++i) {
        SelectTeamScrollCell& shown = *cells[size_t((i % kCells + kCells) % kCells)];
        const bool isThere = i >= 0 && i < Count();
        shown.GetObject().SetActive(isThere);
        if (!isThere) continue;
        if (isNew || shown.Index() != i) shown.UpdateContent(i, items[size_t(i)]);
        shown.UpdatePosition((float(i) - position) / kSlots + 0.5f, cellWidth * kSlots);
        shown.SetSelected(i == SelectedIndex());
    }
    isNew = false;
    PlaceLines();
}

void SelectTeamScrollRect::PlaceLines() {
    const auto join = [this](Object& line, int first, int last) {
        line.SetActive(last > first);
        Rect& rect = *line.GetRect();
        rect.SetPosition({(float(first) - position) * cellWidth, rect.Position().y});
        rect.SetSize({float(last - first) * cellWidth, rect.Size().y});
    };
    const int last = Count() - 1, lastOpen = std::clamp(unlocked - 1, 0, std::max(last, 0));
    join(*bgLine, 0, lastOpen);
    join(*bgLine2, lastOpen, last);
}

}  // namespace Corvane::KeldarFootball
