#pragma once

#include "engine/ui/Widgets.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// A list of teams, matches or footballers. The row height adapts to the available space. If the rows would become too
/// small, the list scrolls instead.
class RowList : public Component {
public:
    static void Describe(Type<RowList>& type);
    /// Updates the row height if the size of the list has changed.
    void Update() override;

protected:
    /// The colour with this name in the UI palette.
    static Color PaletteColor(std::string_view name);

    Object& GetOrCreateRow(size_t index);
    /// Adds the text for a number to a row. `centerX` is the distance of the text's centre from the left edge or, if
    /// negative, from the right edge.
    Text& AddNumberText(const Asset<Template>& numberTemplate, Object& parent, float centerX) const;
    /// Shows the first `visibleCount` rows, and scrolls so that the row `centeredRow` is near the centre.
    void ShowRows(size_t visibleCount, size_t centeredRow);
    /// Scrolls until a row and part of the next one are visible, to indicate that the list continues.
    void ScrollIntoView(const Object& row);
    /// Called for each new row. Adds the cells that aren't in the row's template.
    virtual void AddRowCells(Object& /*row*/) const {}

private:
    void LayOutRows();

    Ref<ScrollView> scrollView;
    Asset<Template> rowTemplate;
    float rowSpacing = 70;                // normal distance between rows
    float minRowSpacingFraction = 0.84f;  // minimum distance as a share of `rowSpacing`; below that, the list scrolls
    std::vector<Ref<Object>> rows;
    size_t rowCount = 0, centeredRowIndex = 0;
    float viewHeight = 0;
};

}  // namespace Corvane::KeldarFootball
