#include "game/menu/pieces/teams/SquadList.h"

#include "engine/base/Format.h"
#include "engine/base/Text.h"
#include "game/catalogue/Nationalities.h"
#include "game/catalogue/PlayerDatabase.h"
#include "game/foundation/sound/Audio.h"
#include "game/foundation/texts/Loc.h"
#include "game/menu/pieces/teams/TeamRoster.h"
#include "game/modes/TeamSheet.h"

namespace Corvane::KeldarFootball {

namespace {

const Register<SquadShirt> kSquadShirt;
const Register<SquadList> kSquadList;

constexpr Color kKeeper{208 / 255.0f, 1, 0};

/// Footballers who haven't played have no rating.
std::string TextOf(const PlayerStats& stats, SquadStat figure) {
    const bool isKnown = figure != SquadStat::Rating || stats.MatchesPlayed() > 0;
    return isKnown ? FigureText(FigureOf(stats, figure), figure) : "-";
}

/// Shortens the first name to its initial if the full name would overlap the numbers.
void ShowName(Text& text, const TeamSheet::FootballerLabel& man) {
    text.SetContent(man.Name());
    const float narrowest = text.PreferredWidth() * text.smallest / text.size;
    if (narrowest <= text.GetObject().GetRect()->Size().x) return;
    text.SetContent(ToUpper(man.ShortName(), Loc::CurrentLanguageLabel()));
}

}  // namespace

// ---- Shirt ----

void SquadShirt::Describe(Type<SquadShirt>& type) {
    type.Fields<&SquadShirt::shirt>();
    type.Field("number", &SquadShirt::numberText);
}

void SquadShirt::Show(Color teamColor, int place, int number) {
    const Color color = place == 0 ? kKeeper : teamColor.WithAlpha(1);
    const float luminance = 0.299f * color.r + 0.587f * color.g + 0.114f * color.b;
    shirt->color = color;
    numberText->color = luminance >= 0.5f ? Color{0, 0, 0} : Color();
    numberText->SetContent(Format("{0}", number));
}

// ---- Stats and sorting ----

float FigureOf(const PlayerStats& stats, SquadStat figure) {
    switch (figure) {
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

std::string FigureText(float value, SquadStat figure) {
    if (figure != SquadStat::Rating) return Format("{0}", int(value));
    const float rounded = std::nearbyint(value * 10) / 10;
    return Format(rounded < 10 ? "{0:0.0}" : "{0:0}", rounded);
}

bool UserProfileComparer::operator()(const SquadMember& a, const SquadMember& b) const {
    using enum SquadStat;
    static constexpr SquadStat kDecide[] = {Points, Goals, Assists};
    const auto* first = std::ranges::find(kDecide, figure);
    const auto differs = [&](SquadStat by) { return FigureOf(a.stats, by) != FigureOf(b.stats, by); };
    const auto* decides = std::find_if(first, std::end(kDecide), differs);
    const SquadStat by = decides == std::end(kDecide) ? figure : *decides;
    const float left = FigureOf(a.stats, by), right = FigureOf(b.stats, by);
    return mostFirst ? left > right : left < right;
}

// ---- List ----

void SquadColumn::Describe(Type<SquadColumn>& type) { type.Fields<&SquadColumn::head, &SquadColumn::figure>(); }

void SquadList::Describe(Type<SquadList>& type) {
    type.Base<RowList>();
    type.Fields<&SquadList::columns, &SquadList::figure, &SquadList::startsWithForwards>();
    type.Action("Sort", &SquadList::Sort);
    type.Action("SortDefault", &SquadList::SortDefault);
}

void SquadList::Show(const TeamDefinition& team, const TeamStats* stats, Color shirts) {
    shirtColor = shirts;
    hasStats = stats;
    order.reset();
    squad.clear();
    int place = 0;
    for (const TeamPlayerDefinition* player : Database::Get<PlayerDatabase>().GetPlayersByTeamId(team.id)) {
        const PlayerStats* known = stats ? stats->GetStatsForPlayer(player->playerId) : nullptr;
        if (known || !stats) squad.push_back({player, place, known ? *known : PlayerStats(player->playerId)});
        if (++place == PlayerDatabase::kSquadSize) break;
    }
    if (startsWithForwards) std::ranges::reverse(squad);
    ShowMen();
}

void SquadList::Sort(SquadStat by) {
    AudioManager::Click();
    order = UserProfileComparer{by, !order || order->figure != by || !order->mostFirst};
    ShowMen();
}

void SquadList::SortDefault() {
    AudioManager::Click();
    order.reset();
    ShowMen();
}

void SquadList::ShowMen() {
    std::vector<SquadMember> men = squad;
    if (order) std::ranges::stable_sort(men, *order);
    for (size_t i = 0; i < men.size(); ++i) Fill(RowAt(i), men[i], i);
    for (const SquadColumn& column : columns) {
        column.head->color = PaletteColor(order && order->figure == column.figure ? "highlight" : "quiet");
    }
    ShowRows(men.size(), 0);
}

void SquadList::AddRowParts(Object& line) const {
    for (const SquadColumn& column : columns) {
        AddFigure(figure, line, column.head->GetObject().GetRect()->Position().x);
    }
}

void SquadList::Fill(Object& line, const SquadMember& man, size_t place) const {
    TeamSheet::FootballerLabel shown = TeamSheet::Of(*man.player);
    if (shown.lastName.empty()) shown.lastName = "Surname";
    line.Get<Panel>()->SetLook(place % 2 == 0 ? "row odd" : "row even");
    line.GetInChildren<SquadShirt>()->Show(shirtColor, man.place, shown.number);
    line.FindDeep("Position")->Get<Text>()->SetContent(Loc::Name(TeamRoster::PositionOf(man.place)));
    ShowName(*line.FindDeep("Name")->Get<Text>(), shown);
    const auto* nation = Database::Get<NationalityDatabase>().GetNationalityById(man.player->Nationality());
    line.FindDeep("Flag")->Get<Image>()->SetSprite(nation ? nation->flag : Asset<Picture>());

    const size_t first = line.Children().size() - columns.size();
    for (size_t i = 0; i < columns.size(); ++i) {
        const bool isSorted = order && order->figure == columns[i].figure;
        Text& text = *line.Children()[first + i]->Get<Text>();
        text.SetContent(hasStats ? TextOf(man.stats, columns[i].figure) : "");
        text.color = isSorted ? PaletteColor("highlight") : Color();
    }
}

}  // namespace Corvane::KeldarFootball
