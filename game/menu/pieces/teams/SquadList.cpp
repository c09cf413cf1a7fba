#include "game/menu/pieces/teams/SquadList.h"

#include "engine/base/Format.h"
#include "engine/base/Text.h"
#include "game/catalogue/Nationalities.h"
#include "game/catalogue/PlayerDatabase.h"
#include "game/foundation/sound/Audio.h"
#include "game/foundation/texts/FormatNumber.h"
#include "game/foundation/texts/Loc.h"
#include "game/menu/pieces/teams/TeamRoster.h"
#include "game/modes/TeamDisplay.h"

namespace Corvane::KeldarFootball {

namespace {

const ComponentRegistration<SquadShirt> kSquadShirt;
const ComponentRegistration<SquadList> kSquadList;

constexpr Color kGoalkeeperColor{208 / 255.0f, 1, 0};

/// A statistic as text, or "-" for the rating of a footballer who hasn't played.
std::string TextOf(const PlayerStats& stats, SquadStat stat) {
    const bool isKnown = stat != SquadStat::Rating || stats.MatchesPlayed() > 0;
    return isKnown ? StatText(StatValue(stats, stat), stat) : "-";
}

/// Shows a footballer's name. If the full name doesn't fit, the first name is shortened to its initial.
void ShowName(Text& text, const TeamDisplay::NameAndNumber& label) {
    text.SetContent(label.FullName());
    const float condensedWidth = text.PreferredWidth() * text.minSize / text.size;
    if (condensedWidth <= text.GetObject().GetLayoutRect()->Size().x) return;
    text.SetContent(ToUpper(label.ShortName(), Loc::CurrentLanguageLabel()));
}

}  // namespace

// ---- Shirt ----

void SquadShirt::Describe(Type<SquadShirt>& type) {
    type.Fields<&SquadShirt::shirt>();
    type.Field("number", &SquadShirt::numberText);
}

void SquadShirt::Show(Color teamColor, int lineupIndex, int number) {
    const Color color = lineupIndex == 0 ? kGoalkeeperColor : teamColor.WithAlpha(1);
    const float luminance = 0.299f * color.r + 0.587f * color.g + 0.114f * color.b;
    shirt->color = color;
    numberText->color = luminance >= 0.5f ? Color{0, 0, 0} : Color();
    numberText->SetContent(Format("{0}", number));
}

// ---- Stats and sorting ----

float StatValue(const PlayerStats& stats, SquadStat stat) {
    switch (stat) {
        case SquadStat::Played:
            return float(stats.MatchesPlayed());
        case SquadStat::Goals:
            return float(stats.Goals());
        case SquadStat::Assists:
            return float(stats.Assists());
        case SquadStat::Points:
            return float(stats.Goals() + stats.Assists());
        case SquadStat::Rating:
            return stats.AverageRating();
    }
    return 0;
}

std::string StatText(float value, SquadStat stat) {
    if (stat != SquadStat::Rating) return Format("{0}", int(value));
    const float rounded = std::nearbyint(value * 10) / 10;
    return FormatNumber(rounded, rounded < 10 ? 1 : 0);
}

bool SquadSortOrder::operator()(const SquadMember& a, const SquadMember& b) const {
    using enum SquadStat;
    static constexpr SquadStat kTieBreakers[] = {Points, Goals, Assists};
    const auto* first = std::ranges::find(kTieBreakers, primaryStat);
    const auto differs = [&](SquadStat stat) { return StatValue(a.stats, stat) != StatValue(b.stats, stat); };
    const auto* tieBreaker = std::find_if(first, std::end(kTieBreakers), differs);
    const SquadStat stat = tieBreaker == std::end(kTieBreakers) ? primaryStat : *tieBreaker;
    const float left = StatValue(a.stats, stat), right = StatValue(b.stats, stat);
    return isDescending ? left > right : left < right;
}

// ---- List ----

void SquadColumn::Describe(Type<SquadColumn>& type) { type.Fields<&SquadColumn::header, &SquadColumn::stat>(); }

void SquadList::Describe(Type<SquadList>& type) {
    type.Base<RowList>();
    type.Fields<&SquadList::columns, &SquadList::numberCellTemplate, &SquadList::listsForwardsFirst>();
    type.Action("Sort", &SquadList::Sort);
    type.Action("SortDefault", &SquadList::SortDefault);
}

void SquadList::Show(const TeamDefinition& team, const TeamStats* stats, Color newShirtColor) {
    shirtColor = newShirtColor;
    hasStats = stats;
    sortOrder.reset();
    squad.clear();
    int lineupIndex = 0;
    for (const TeamPlayerDefinition* player : Database::Get<PlayerDatabase>().GetPlayersByTeamId(team.id)) {
        const PlayerStats* playerStats = stats ? stats->GetStatsForPlayer(player->playerId) : nullptr;
        if (playerStats || !stats)
            squad.push_back({player, lineupIndex, playerStats ? *playerStats : PlayerStats(player->playerId)});
        if (++lineupIndex == PlayerDatabase::kPlayersPerTeam) break;
    }
    if (listsForwardsFirst) std::ranges::reverse(squad);
    UpdateRows();
}

void SquadList::Sort(SquadStat stat) {
    AudioManager::PlayClickSound();
    sortOrder = SquadSortOrder{stat, !sortOrder || sortOrder->primaryStat != stat || !sortOrder->isDescending};
    UpdateRows();
}

void SquadList::SortDefault() {
    AudioManager::PlayClickSound();
    sortOrder.reset();
    UpdateRows();
}

void SquadList::UpdateRows() {
    std::vector<SquadMember> members = squad;
    if (sortOrder) std::ranges::stable_sort(members, *sortOrder);
    for (size_t i = 0; i < members.size(); ++i) FillRow(GetOrCreateRow(i), members[i], i);
    for (const SquadColumn& column : columns) {
        column.header->color = PaletteColor(sortOrder && sortOrder->primaryStat == column.stat ? "highlight" : "quiet");
    }
    ShowRows(members.size(), 0);
}

void SquadList::AddRowCells(Object& row) const {
    for (const SquadColumn& column : columns) {
        AddNumberText(numberCellTemplate, row, column.header->GetObject().GetLayoutRect()->Position().x);
    }
}

void SquadList::FillRow(Object& row, const SquadMember& member, size_t rowIndex) const {
    TeamDisplay::NameAndNumber label = TeamDisplay::NameAndNumberOf(*member.player);
    if (label.lastName.empty()) label.lastName = "Surname";
    row.Get<Panel>()->SetStyleName(rowIndex % 2 == 0 ? "row odd" : "row even");
    row.GetInChildren<SquadShirt>()->Show(shirtColor, member.lineupIndex, label.number);
    row.FindDescendant("Position")
        ->Get<Text>()
        ->SetContent(Loc::TranslateName(TeamRoster::PositionOf(member.lineupIndex)));
    ShowName(*row.FindDescendant("Name")->Get<Text>(), label);
    const auto* nation = Database::Get<NationalityDatabase>().GetNationalityById(member.player->Nationality());
    row.FindDescendant("Flag")->Get<Image>()->SetSprite(nation ? nation->flag : Asset<Picture>());

    const size_t firstNumber = row.Children().size() - columns.size();
    for (size_t i = 0; i < columns.size(); ++i) {
        const bool isSorted = sortOrder && sortOrder->primaryStat == columns[i].stat;
        Text& text = *row.Children()[firstNumber + i]->Get<Text>();
        text.SetContent(hasStats ? TextOf(member.stats, columns[i].stat) : "");
        text.color = isSorted ? PaletteColor("highlight") : Color();
    }
}

}  // namespace Corvane::KeldarFootball
