#pragma once

#include "engine/ui/Widgets.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// A list of rows for clubs, games or footballers, created on demand. Their spacing adapts to the available height,
/// within limits; beyond these, the list scrolls.
class RowList : public Component {
public:
    static void Describe(Type<RowList>& type);
    /// Adapts to changes of the list's size.
    void Update() override;

protected:
    /// A colour of the palette, by its name.
    static Color PaletteColor(std::string_view name);

    Object& RowAt(size_t place);
    /// Adds an instance of `figure` to a row. `at`: distance of its centre from the left edge; if negative, from the
    /// right.
    Text& AddFigure(const Asset<Template>& figure, Object& line, float at) const;
    /// Shows the first `shown` rows, scrolled so that row `middle` is near the centre.
    void ShowRows(size_t shown, size_t middle);
    /// Scrolls until a row and most of the next one are visible, which hints that there are more.
    void ScrollIntoView(const Object& shown);
    /// Adds parts to a new row that its template doesn't have.
    virtual void AddRowParts(Object& /*row*/) const {}

private:
    void Place();

    Ref<ScrollView> list;
    Asset<Template> row;
    float step = 70;        // normal distance between rows
    float closest = 0.84f;  // smallest share of `step`; beyond that, the list scrolls
    std::vector<Ref<Object>> rows;
    size_t count = 0, focus = 0;
    float room = 0;
};

}  // namespace Corvane::KeldarFootball
