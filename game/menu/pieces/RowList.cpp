#include "game/menu/pieces/RowList.h"

#include "game/foundation/widgets/SmallWidgets.h"

namespace Corvane::KeldarFootball {

namespace {
constexpr float kGap = 6;
constexpr float kWidest = 1.8f;  // largest share of `step`
}  // namespace

void RowList::Describe(Type<RowList>& type) {
    type.Fields<&RowList::list, &RowList::row, &RowList::step, &RowList::closest>();
}

Color RowList::PaletteColor(std::string_view name) {
    const auto found = Palette().find(name);
    return found == Palette().end() ? Color() : found->second;
}

Object& RowList::RowAt(size_t place) {
    while (rows.size() <= place) {
        Object* made = GetWorld().Spawn(row.Address(), list->ContentObject());
        AddRowParts(*made);
        rows.emplace_back(made);
    }
    return *rows[place];
}

Text& RowList::AddFigure(const Asset<Template>& figure, Object& line, float at) const {
    Object* made = GetWorld().Spawn(figure.Address(), &line);
    const float edge = at < 0 ? 1 : 0;
    made->GetRect()->SetAnchors({edge, 0}, {edge, 1});
    made->GetRect()->SetPosition({at, 0});
    return *made->Get<Text>();
}

void RowList::ShowRows(size_t shown, size_t middle) {
    count = shown;
    focus = middle;
    for (size_t i = 0; i < rows.size(); ++i) rows[i]->SetActive(i < count);
    Place();
}

void RowList::ScrollIntoView(const Object& shown) {
    constexpr float kOfNext = 0.75f;
    focus = size_t(std::ranges::find(rows, &shown) - rows.begin());
    const float hidden = list->Room().y;
    if (hidden <= 0) return;
    const Area view = list->GetObject().GetRect()->Local(), seen = TransformBoundsTo(&shown, list->GetObject());
    const float more = seen.size.y * kOfNext;
    const float above = std::max(seen.Max().y + more - view.Max().y, 0.0f);
    const float below = std::max(view.min.y - seen.min.y + more, 0.0f);
    if (above != below) list->ScrollTo(Clamp01(list->Position().y + (above - below) / hidden));
}

void RowList::Update() {
    if (list->GetObject().GetRect()->Size().y != room) Place();
}

void RowList::Place() {
    room = list->GetObject().GetRect()->Size().y;
    if (count == 0) return;
    const float fitting = std::min(room / float(count), step * kWidest);
    const float seen = std::max(std::round(room / step - 0.5f), 1.0f) + 0.5f;  // the half row hints that there are more
    const float distance = fitting < step * closest ? room / seen : fitting;
    for (size_t i = 0; i < count; ++i) {
        Rect& rect = *rows[i]->GetRect();
        rect.SetPosition({0, -distance * float(i)});
        rect.SetSize({rect.Size().x, distance - kGap});
    }
    Rect& content = *list->ContentObject()->GetRect();
    content.SetSize({content.Size().x, distance * float(count)});
    list->SetVelocity(Vec2(0));
    ScrollToCenter(*list, *rows[std::min(focus, count - 1)], 1);
}

}  // namespace Corvane::KeldarFootball
