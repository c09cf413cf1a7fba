#include "game/menu/career/RealCareerStatisticsTopPlayers.h"

#include "engine/base/Format.h"
#include "game/catalogue/PlayerDatabase.h"
#include "game/catalogue/TeamDatabase.h"
#include "game/modes/TeamSheet.h"
#include "game/modes/career/RealCareer.h"

namespace Corvane::KeldarFootball {

namespace {

const Register<RealCareerStatisticsTopPlayers> kRealCareerStatisticsTopPlayers;

constexpr size_t kMaxPlayers = 5;

struct Plaque {
    const char *look, *ink;
};
constexpr Plaque kPlaques[] = {{"plaque gold", "ink"}, {"plaque silver", "night"}, {"plaque bronze", "ink"}};
constexpr Plaque kDefaultPlaque = {"plaque", "quiet"};

}  // namespace

std::vector<StatisticsTopPlayer> FindTopPlayers(SquadStat figure) {
    RealCareerProgress& progress = RealCareerProgress::Instance();
    std::vector<StatisticsTopPlayer> men;
    for (const RealCareerProgressTeam& club : progress.MyLeague().teams) {
        const TeamStats* squad = progress.GetStatsForTeam(club.clubId);
        if (!squad) continue;
        for (const TeamPlayerDefinition* man : Database::Get<PlayerDatabase>().GetPlayersByTeamId(club.clubId)) {
            const PlayerStats* stats = squad->GetStatsForPlayer(man->playerId);
            if (stats) men.push_back({man, FigureOf(*stats, figure)});
        }
    }
    std::ranges::stable_sort(men, std::greater(), &StatisticsTopPlayer::score);
    men.resize(std::min(men.size(), kMaxPlayers));
    return men;
}

void RealCareerStatisticsTopPlayers::Describe(Type<RealCareerStatisticsTopPlayers>& type) {
    type.Base<RowList>();
    type.Fields<&RealCareerStatisticsTopPlayers::figure>();
}

void RealCareerStatisticsTopPlayers::Show() {
    const std::vector<StatisticsTopPlayer> men = FindTopPlayers(figure);
    for (size_t i = 0; i < men.size(); ++i) Fill(RowAt(i), men[i], i);
    ShowRows(men.size(), 0);
}

void RealCareerStatisticsTopPlayers::Fill(Object& line, const StatisticsTopPlayer& man, size_t place) const {
    const TeamDefinition& club = *Database::Get<TeamDatabase>().GetTeamById(man.player->teamId);
    const bool isMine = club.id == RealCareer::Club();
    line.Get<Panel>()->SetLook(isMine ? "row mine" : place % 2 == 0 ? "row odd" : "row even");

    const Plaque& plaque = place < std::size(kPlaques) ? kPlaques[place] : kDefaultPlaque;
    line.FindDeep("Plaque")->Get<Panel>()->SetLook(plaque.look);
    Text& number = *line.FindDeep("Place")->Get<Text>();
    number.SetContent(Format("{0}", int(place) + 1));
    number.color = PaletteColor(plaque.ink);

    Text& name = *line.FindDeep("Name")->Get<Text>();
    name.SetContent(TeamSheet::Of(*man.player).ShortName());
    name.color = isMine ? PaletteColor("highlight") : Color();
    line.FindDeep("Crest")->Get<Image>()->SetSprite("small/" + TeamSheet::BadgeOf(club).Address());
    line.FindDeep("Club")->Get<Text>()->SetContent(TeamSheet::ShortNameOf(club));
    line.FindDeep("Score")->Get<Text>()->SetContent(FigureText(man.score, figure));
}

}  // namespace Corvane::KeldarFootball
