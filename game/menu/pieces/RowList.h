#pragma once

#include "engine/ui/Widgets.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// A list of rows for teams, matches or footballers. Rows are created on demand. Their height adapts to the available
/// space, down to a minimum, below which the list scrolls.
class RowList : public Component {
public:
    static void Describe(Type<RowList>& type);
    /// Adapts the rows when the list's size changes.
    void Update() override;

protected:
    /// Looks up a colour of the UI palette by its name.
    static Color PaletteColor(std::string_view name);

    Object& RowAt(size_t index);
    /// Adds a text for a number to a row. `x`: distance of the text's centre from the left edge or, if negative, from
    /// the right edge.
    Text& AddNumberText(const Asset<Template>& numberTemplate, Object& parent, float x) const;
    /// Shows the first `visibleCount` rows, and scrolls so that the row `centeredRow` is near the centre.
    void ShowRows(size_t visibleCount, size_t centeredRow);
    /// Scrolls until a row and most of the rows next to it are visible, to hint that the list continues.
    void ScrollIntoView(const Object& rowObject);
    /// Adds the parts of a new row that aren't in its template.
    virtual void AddRowParts(Object& /*row*/) const {}

private:
    void LayOutRows();

    Ref<ScrollView> list;
    Asset<Template> rowTemplate;
    float step = 70;             // normal distance between rows
    float minStepShare = 0.84f;  // minimum distance as a share of `step`; below that, the list scrolls
    std::vector<Ref<Object>> rows;
    size_t rowCount = 0, focusedRow = 0;
    float viewHeight = 0;
};

}  // namespace Corvane::KeldarFootball
