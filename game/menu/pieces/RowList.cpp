/*
 * Keeps a pool of rows that grows on demand and never shrinks, and lays them out in a scroll view.
 * A subclass gets each row from GetOrCreateRow, fills it and then calls ShowRows, which needs that
 * many rows to exist. The layout runs again when the view's height changes, and returns to the row
 * last passed to ShowRows or ScrollIntoView.
 */
#include "game/menu/pieces/RowList.h"

#include "game/foundation/widgets/SmallWidgets.h"

namespace Corvane::KeldarFootball {

namespace {
constexpr float kGap = 6;
constexpr float kMaxStepShare = 1.8f;  // largest share of `rowSpacing`
}  // namespace

void RowList::Describe(Type<RowList>& type) {
    type.Fields<&RowList::scrollView, &RowList::rowTemplate, &RowList::rowSpacing, &RowList::minRowSpacingFraction>();
}

Color RowList::PaletteColor(std::string_view name) {
    const auto found = Palette().find(name);
    return found == Palette().end() ? Color() : found->second;
}

Object& RowList::GetOrCreateRow(size_t index) {
    while (rows.size() <= index) {
        Object* created = GetWorld().Spawn(rowTemplate.Address(), scrollView->ContentObject());
        AddRowCells(*created);
        rows.emplace_back(created);
    }
    return *rows[index];
}

Text& RowList::AddNumberText(const Asset<Template>& numberTemplate, Object& parent, float centerX) const {
    Object* created = GetWorld().Spawn(numberTemplate.Address(), &parent);
    // A negative centerX anchors the text to the right edge: -40 puts it 40 units left of that
    // edge.
    const float edge = centerX < 0 ? 1 : 0;
    created->GetLayoutRect()->SetAnchors({edge, 0}, {edge, 1});
    created->GetLayoutRect()->SetPosition({centerX, 0});
    return *created->Get<Text>();
}

void RowList::ShowRows(size_t visibleCount, size_t centeredRow) {
    rowCount = visibleCount;
    centeredRowIndex = centeredRow;
    for (size_t i = 0; i < rows.size(); ++i) rows[i]->SetActive(i < rowCount);
    LayOutRows();
}

void RowList::ScrollIntoView(const Object& row) {
    constexpr float kNextRowShare = 0.75f;
    centeredRowIndex = size_t(std::ranges::find(rows, &row) - rows.begin());
    const float hidden = scrollView->ScrollRange().y;
    if (hidden <= 0) return;
    const Rect view = scrollView->GetObject().GetLayoutRect()->LocalRect(),
               rowArea = TransformBoundsTo(&row, scrollView->GetObject());
    const float nextRowPart = rowArea.size.y * kNextRowShare;
    const float above = std::max(rowArea.Max().y + nextRowPart - view.Max().y, 0.0f);
    const float below = std::max(view.min.y - rowArea.min.y + nextRowPart, 0.0f);
    // Dividing by `hidden` turns a distance into a share of the scroll range. If a row 60 high
    // sticks out 30 above the view, `above` is 30 + 45 = 75; with 300 hidden, the position rises
    // by 0.25.
    if (above != below) scrollView->ScrollTo(Clamp01(scrollView->NormalizedPosition().y + (above - below) / hidden));
}

void RowList::Update() {
    if (scrollView->GetObject().GetLayoutRect()->Size().y != viewHeight) LayOutRows();
}

void RowList::LayOutRows() {
    // Stored before the early return, so that Update doesn't repeat the layout every frame for an
    // empty list.
    viewHeight = scrollView->GetObject().GetLayoutRect()->Size().y;
    if (rowCount == 0) return;
    const float fittingStep = std::min(viewHeight / float(rowCount), rowSpacing * kMaxStepShare);
    // Show only half of the last visible row, to indicate that the list continues.
    const float visibleRows = std::max(std::round(viewHeight / rowSpacing - 0.5f), 1.0f) + 0.5f;
    // With a height of 500 and the default settings, 8 rows get 62.5 each, but 9 would get 55.6,
    // less than 70 * 0.84 = 58.8. They scroll at 500 / 7.5 = 66.7 instead.
    const float distance = fittingStep < rowSpacing * minRowSpacingFraction ? viewHeight / visibleRows : fittingStep;
    for (size_t i = 0; i < rowCount; ++i) {
        LayoutRect& rect = *rows[i]->GetLayoutRect();
        rect.SetPosition({0, -distance * float(i)});
        rect.SetSize({rect.Size().x, distance - kGap});
    }
    LayoutRect& content = *scrollView->ContentObject()->GetLayoutRect();
    content.SetSize({content.Size().x, distance * float(rowCount)});
    scrollView->SetVelocity(Vec2(0));
    ScrollToCenter(*scrollView, *rows[std::min(centeredRowIndex, rowCount - 1)], 1);
}

}  // namespace Corvane::KeldarFootball
