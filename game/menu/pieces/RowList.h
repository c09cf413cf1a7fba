#pragma once

#include "engine/ui/Widgets.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// A list of rows for teams, matches or footballers, created on demand. The row height adapts to the available space,
/// within limits. Beyond these, the list scrolls.
class RowList : public Component {
public:
    static void Describe(Type<RowList>& type);
    /// Adapts to changes of the list's size.
    void Update() override;

protected:
    /// A colour of the UI palette, by its name.
    static Color PaletteColor(std::string_view name);

    Object& RowAt(size_t index);
    /// Adds a text for a number to a row. `x`: distance of its centre from the left edge; if negative, from the right
    /// edge.
    Text& AddNumberText(const Asset<Template>& numberTemplate, Object& parent, float x) const;
    /// Shows the first rows, and scrolls so that the row `centeredRow` is near the centre.
    void ShowRows(size_t visibleCount, size_t centeredRow);
    /// Scrolls until a row and most of the next one are visible, to hint that there are more.
    void ScrollIntoView(const Object& rowObject);
    /// Adds the parts of a new row that aren't in its template.
    virtual void AddRowParts(Object& /*row*/) const {}

private:
    void LayOutRows();

    Ref<ScrollView> list;
    Asset<Template> row;
    float step = 70;        // normal distance between rows
    float closest = 0.84f;  // smallest share of `step`; below that, the list scrolls
    std::vector<Ref<Object>> rows;
    size_t rowCount = 0, focusedRow = 0;
    float viewHeight = 0;
};

}  // namespace Corvane::KeldarFootball
