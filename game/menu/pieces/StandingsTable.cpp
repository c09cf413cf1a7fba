#include "game/menu/pieces/StandingsTable.h"

#include "engine/base/Format.h"
#include "game/catalogue/TeamDatabase.h"
#include "game/foundation/texts/Loc.h"
#include "game/menu/pieces/FormRow.h"
#include "game/modes/TeamSheet.h"

namespace Corvane::KeldarFootball {

namespace {

const Register<StandingsTable> kStandingsTable;

constexpr float kResultsMiddle = 131;  // from the right edge

/// In the order of StandingsZone.
constexpr std::string_view kZoneColors[] = {"", "green", "red", "azure"};

}  // namespace

std::vector<int> FiguresOf(const SeasonProgressTeam& row) {
    return {row.NumMatches(), row.numWins,      row.numDraws,   row.numLoses,
            row.goalsForward, row.goalsAgainst, row.GoalDiff(), row.NumPoints()};
}

void StandingsColumn::Describe(Type<StandingsColumn>& type) {
    type.Fields<&StandingsColumn::head, &StandingsColumn::at, &StandingsColumn::isSigned>();
}

void StandingsTable::Describe(Type<StandingsTable>& type) {
    type.Base<RowList>();
    type.Fields<&StandingsTable::head, &StandingsTable::figure>();
    type.Field("results", &StandingsTable::results).Optional();
    type.Fields<&StandingsTable::columns, &StandingsTable::isShort>();
}

void StandingsTable::Show(std::span<const StandingsRow> rows, int mine) {
    UpdateTexts();
    size_t own = 0;
    for (size_t i = 0; i < rows.size(); ++i) {
        const bool isMine = rows[i].clubId == mine;
        Fill(RowAt(i), rows[i], int(i) + 1, isMine);
        if (isMine) own = i;
    }
    ShowRows(rows.size(), own);
}

void StandingsTable::UpdateTexts() {
    head->FindDeep("Results")->SetActive(results.IsSet());
    for (size_t i = heads.size(); i < columns.size(); ++i) heads.emplace_back(&AddFigure(figure, *head, columns[i].at));
    for (size_t i = 0; i < columns.size(); ++i) {
        heads[i]->color = PaletteColor("quiet");
        heads[i]->SetContent(Loc::Get(columns[i].head));
    }
}

void StandingsTable::AddRowParts(Object& line) const {
    if (results.IsSet()) {
        Rect& rect = *GetWorld().Spawn(results.Address(), &line)->GetRect();
        rect.SetAnchor({1, 0.5f});
        rect.SetPosition({-kResultsMiddle, 0});
    }
    for (const StandingsColumn& column : columns) AddFigure(figure, line, column.at);
}

void StandingsTable::Fill(Object& line, const StandingsRow& shown, int place, bool isMine) const {
    const TeamDefinition* club = Database::Get<TeamDatabase>().GetTeamById(shown.clubId);
    if (!club) return;
    const Color color = isMine ? PaletteColor("highlight") : Color();
    Text& number = *line.FindDeep("Place")->Get<Text>();
    number.SetContent(Format("{0}", place));
    number.color = isMine ? color : PaletteColor("quiet");
    Text& name = *line.FindDeep("Name")->Get<Text>();
    name.SetContent(isShort ? TeamSheet::ShortNameOf(*club) : TeamSheet::NameOf(*club));
    name.color = color;
    line.FindDeep("Crest")->Get<Image>()->SetSprite("small/" + TeamSheet::BadgeOf(*club).Address());
    Object& zone = *line.FindDeep("Zone");
    zone.SetActive(shown.zone != StandingsZone::None);
    zone.Get<Graphic>()->color = PaletteColor(kZoneColors[size_t(shown.zone)]);
    line.Get<Panel>()->SetLook(isMine ? "row mine" : place % 2 == 0 ? "row even" : "row odd");

    const size_t first = line.Children().size() - columns.size();
    for (size_t i = 0; i < columns.size(); ++i) {
        const int value = shown.figures[i];
        Text& text = *line.Children()[first + i]->Get<Text>();
        text.SetContent(Format(columns[i].isSigned && value > 0 ? "+{0}" : "{0}", value));
        text.color = color;
    }
    if (auto* last = line.GetInChildren<FormRow>()) last->Show(shown.last);
}

}  // namespace Corvane::KeldarFootball
