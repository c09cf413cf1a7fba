#pragma once

#include "engine/ui/Widgets.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Rows of clubs, games or men in a list, made when they are first needed. They share the room that there is: a little
/// closer where it is short, wider where it is plenty. Where they would not fit, the list scrolls.
class RowList : public Component {
public:
    static void Describe(Type<RowList>& type);
    /// Follows a window that changes its size.
    void Update() override;

protected:
    /// A colour of the look, by its name.
    static Color Shade(std::string_view name);

    Object& RowAt(size_t place);
    /// A copy of a template upright in a row, by its middle from the left edge, or below 0 from the right one.
    Text& AddFigure(const Asset<Template>& figure, Object& line, float at) const;
    /// Shows the first rows, with one of them as near to the middle as it gets.
    void ShowRows(size_t shown, size_t middle);
    /// Scrolls until a row is seen whole, and most of the next one: what is cut off says that there is more.
    void Reveal(const Object& shown);
    /// Adds to a new row what its template does not have.
    virtual void Furnish(Object& /*row*/) const {}

private:
    void Place();

    Ref<ScrollView> list;
    Asset<Template> row;
    float step = 70;        // from row to row, where everything fits
    float closest = 0.84f;  // of that, where all just fit; else they scroll
    std::vector<Ref<Object>> rows;
    size_t count = 0, focus = 0;
    float room = 0;
};

}  // namespace Corvane::KeldarFootball
