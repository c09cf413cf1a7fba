#include "game/menu/pieces/StandingsTable.h"

#include "engine/base/Format.h"
#include "game/catalogue/TeamDatabase.h"
#include "game/foundation/texts/Loc.h"
#include "game/foundation/widgets/SmallWidgets.h"
#include "game/modes/TeamSheet.h"

namespace Corvane::KeldarFootball {

namespace {

const Register<StandingsTable> kRegistered;

constexpr Color kMine = Color::Hex(0xffd23c), kOthers{1, 1, 1, 1};

Color ColorOf(StandingsZone zone) {
    constexpr Color kColors[] = {{1, 1, 1, 0}, Color::Hex(0x12c97e), Color::Hex(0xe5384f), Color::Hex(0x2e7df7)};
    return kColors[size_t(zone)];
}

}  // namespace

void StandingsColumn::Describe(Type<StandingsColumn>& type) {
    type.Field("head", &StandingsColumn::head);
    type.Field("at", &StandingsColumn::at);
    type.Field("isSigned", &StandingsColumn::isSigned);
}

void StandingsTable::Describe(Type<StandingsTable>& type) {
    type.Field("list", &StandingsTable::list);
    type.Field("head", &StandingsTable::head);
    type.Field("row", &StandingsTable::row);
    type.Field("figure", &StandingsTable::figure);
    type.Field("columns", &StandingsTable::columns);
    type.Field("isShort", &StandingsTable::isShort);
    type.Field("step", &StandingsTable::step);
}

void StandingsTable::Show(std::span<const StandingsRow> rows, int mine) {
    UpdateTexts();
    const Object* own = nullptr;
    for (size_t i = 0; i < rows.size(); ++i) {
        Object& line = LineAt(i);
        const bool isMine = rows[i].clubId == mine;
        Fill(line, rows[i], int(i) + 1, isMine);
        if (isMine) own = &line;
    }
    for (size_t i = 0; i < lines.size(); ++i) lines[i]->SetActive(i < rows.size());
    Rect& content = *list->ContentObject()->GetRect();
    content.SetSize({content.Size().x, step * float(rows.size())});
    if (own) ScrollToCenter(*list, *own, 1);
}

void StandingsTable::UpdateTexts() {
    for (size_t i = heads.size(); i < columns.size(); ++i) heads.emplace_back(&AddFigure(*head, columns[i].at));
    for (size_t i = 0; i < columns.size(); ++i) {
        heads[i]->color = Color::Hex(0x9db6d6);
        heads[i]->SetContent(Loc::Get(columns[i].head));
    }
}

Object& StandingsTable::LineAt(size_t place) {
    while (lines.size() <= place) {
        Object* line = GetWorld().Spawn(row.Address(), list->ContentObject());
        line->GetRect()->SetPosition({0, -step * float(lines.size())});
        for (const StandingsColumn& column : columns) AddFigure(*line, column.at);
        lines.emplace_back(line);
    }
    return *lines[place];
}

Text& StandingsTable::AddFigure(Object& line, float at) const {
    Object* made = GetWorld().Spawn(figure.Address(), &line);
    made->GetRect()->SetPosition({at, 0});
    return *made->Get<Text>();
}

void StandingsTable::Fill(Object& line, const StandingsRow& shown, int place, bool isMine) const {
    const TeamDefinition* club = Database::Get<TeamDatabase>().GetTeamById(shown.clubId);
    if (!club) return;
    line.FindDeep("Crest")->Get<Image>()->SetSprite("small/" + TeamSheet::BadgeOf(*club).Address());
    line.FindDeep("Place")->Get<Text>()->SetContent(Format("{0}", place));
    line.FindDeep("Name")->Get<Text>()->SetContent(isShort ? club->ShortName() : TeamSheet::NameOf(*club));
    line.FindDeep("Zone")->Get<Graphic>()->color = ColorOf(shown.zone);
    line.Get<Panel>()->SetLook(isMine ? "row mine" : place % 2 == 0 ? "row even" : "row odd");
    const size_t first = line.Children().size() - columns.size();
    for (size_t i = 0; i < columns.size(); ++i) {
        const int value = shown.figures[i];
        line.Children()[first + i]->Get<Text>()->SetContent(
            Format(columns[i].isSigned && value > 0 ? "+{0}" : "{0}", value));
    }
    line.ForEach<Text>([isMine](Text& text) { text.color = isMine ? kMine : kOthers; });
}

}  // namespace Corvane::KeldarFootball
