/*
 * Builds a table of clubs from templates and fills it. Show updates the header, gets each row from
 * RowList, which calls back into AddRowCells for a new one, fills it, and finally has all rows
 * laid out. These steps depend on the order of a row's children: the number cells are added last,
 * and FillRow finds them by counting back from the end. Header and rows share AddColumnText, so
 * both place their columns by the same rule.
 */
#include "game/menu/pieces/StandingsTable.h"

#include "engine/base/Format.h"
#include "game/catalogue/TeamDatabase.h"
#include "game/foundation/texts/Loc.h"
#include "game/menu/pieces/RecentResultsRow.h"
#include "game/modes/TeamDisplay.h"

namespace Corvane::KeldarFootball {

namespace {

const ComponentRegistration<StandingsTable> kStandingsTable;

constexpr float kNamesEnd = 532;       // from the left edge
constexpr float kResultsOffset = 131;  // from the right edge to the centre of the recent results

struct ZoneStyle {
    std::string_view evenRow, oddRow;  ///< panel styles for even and odd positions
    Color textColor;
};
/// The appearance of the rows in each StandingsZone, in the order of its values.
constexpr ZoneStyle kZoneStyles[] = {{"row even", "row odd", {1, 1, 1, 1}},
                                     {"row promoted dark", "row promoted", Color::FromHex(0xbee8df)},
                                     {"row relegated", "row relegated dark", Color::FromHex(0xcbb3e4)},
                                     {"row even", "row odd", {1, 1, 1, 1}}};

}  // namespace

// The order is fixed, and the template's columns have to follow it, because FillRow pairs value i
// with column i.
std::vector<int> StandingsValues(const SeasonProgressTeam& row) {
    return {row.NumMatches(), row.numWins,      row.numDraws,   row.numLoses,
            row.goalsForward, row.goalsAgainst, row.GoalDiff(), row.NumPoints()};
}

void StandingsColumn::Describe(Type<StandingsColumn>& type) {
    type.Fields<&StandingsColumn::headerKey, &StandingsColumn::centerX, &StandingsColumn::isSigned>();
}

void StandingsTable::Describe(Type<StandingsTable>& type) {
    type.Base<RowList>();
    type.Fields<&StandingsTable::headerRow, &StandingsTable::numberCellTemplate>();
    type.Field("recentResultsTemplate", &StandingsTable::recentResultsTemplate).MarkOptional();
    type.Fields<&StandingsTable::columns, &StandingsTable::usesShortNames, &StandingsTable::playerColor>();
}

void StandingsTable::Show(std::span<const StandingsRow> rows, int playerClubId) {
    UpdateTexts();
    // Stays 0 if the player's club isn't in the table, which then scrolls to its first row.
    size_t playerRow = 0;
    for (size_t i = 0; i < rows.size(); ++i) {
        const bool isMine = rows[i].clubId == playerClubId;
        FillRow(GetOrCreateRow(i), rows[i], int(i) + 1, isMine);
        if (isMine) playerRow = i;
    }
    ShowRows(rows.size(), playerRow);
}

void StandingsTable::UpdateTexts() {
    headerRow->FindDescendant("Results")->SetActive(recentResultsTemplate.IsSet());
    // Header cells are created only once; later calls just renew their colour and text.
    for (size_t i = headerTexts.size(); i < columns.size(); ++i)
        headerTexts.emplace_back(&AddColumnText(*headerRow, i));
    for (size_t i = 0; i < columns.size(); ++i) {
        headerTexts[i]->color = PaletteColor("quiet");
        headerTexts[i]->SetContent(Loc::Get(columns[i].headerKey));
    }
}

void StandingsTable::AddRowCells(Object& row) const {
    // The results have to be added before the numbers, because FillRow takes the last children for
    // the number cells.
    if (recentResultsTemplate.IsSet()) {
        LayoutRect& rect = *GetWorld().Spawn(recentResultsTemplate.Address(), &row)->GetLayoutRect();
        rect.SetAnchor({1, 0.5f});
        rect.SetPosition({-kResultsOffset, 0});
    }
    for (size_t i = 0; i < columns.size(); ++i) AddColumnText(row, i);
}

Text& StandingsTable::AddColumnText(Object& row, size_t column) const {
    Text& text = AddNumberText(numberCellTemplate, row, columns[column].centerX);
    if (columns[column].centerX != 0) return text;
    // A centerX of 0 means that the column has no position of its own and gets an even share of
    // the free width.
    const float share = (float(column) + 0.5f) / float(columns.size());
    const float resultsWidth = recentResultsTemplate.IsSet() ? 2 * kResultsOffset : 0;
    LayoutRect& rect = *text.GetObject().GetLayoutRect();
    rect.SetAnchors({share, 0}, {share, 1});
    // The anchor adds share * row width to this offset. For the first of 4 columns in a row 1600
    // wide with results, share is 0.125: 200 + 432.75 = 632.75, the middle of the first quarter
    // between 532 and 1338.
    rect.SetPosition({Lerp(kNamesEnd, -resultsWidth, share), 0});
    return text;
}

void StandingsTable::FillRow(Object& row, const StandingsRow& standing, int position, bool isPlayerClub) const {
    const TeamDefinition* club = Database::Get<TeamDatabase>().GetTeamById(standing.clubId);
    if (!club) return;
    const ZoneStyle& style = kZoneStyles[size_t(standing.zone)];
    const Color color = isPlayerClub ? playerColor : style.textColor;
    Panel& background = *row.Get<Panel>();
    background.SetStyleName(std::string(position % 2 == 0 ? style.evenRow : style.oddRow));
    if (isPlayerClub) background.style.borderWidth = 3, background.style.borderColor = playerColor;
    // None and Qualified have equal entries in kZoneStyles, so this object is what tells them
    // apart.
    row.FindDescendant("Qualified")->SetActive(standing.zone == StandingsZone::Qualified);
    Text& number = *row.FindDescendant("Place")->Get<Text>();
    number.SetContent(Format("{0}", position));
    number.color = color;
    Text& name = *row.FindDescendant("Name")->Get<Text>();
    name.SetContent(usesShortNames ? TeamDisplay::ShortNameOf(*club) : TeamDisplay::NameOf(*club));
    name.color = color;
    row.FindDescendant("Crest")->Get<Image>()->SetSprite("small/" + TeamDisplay::BadgeOf(*club).Address());

    // With 4 children from the template, one for the results and 8 columns, the numbers start at
    // 13 - 8 = 5.
    const size_t firstNumber = row.Children().size() - columns.size();
    for (size_t i = 0; i < columns.size(); ++i) {
        const int value = standing.values[i];
        Text& text = *row.Children()[firstNumber + i]->Get<Text>();
        // Only positive values need an added sign: 3 becomes "+3", 0 stays "0", and -2 brings its
        // own.
        text.SetContent(Format(columns[i].isSigned && value > 0 ? "+{0}" : "{0}", value));
        text.color = color;
    }
    if (auto* formRow = row.GetInChildren<RecentResultsRow>()) formRow->Show(standing.recentResults);
}

}  // namespace Corvane::KeldarFootball
