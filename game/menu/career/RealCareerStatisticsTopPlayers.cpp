#include "game/menu/career/RealCareerStatisticsTopPlayers.h"

#include "engine/base/Format.h"
#include "game/catalogue/PlayerDatabase.h"
#include "game/catalogue/TeamDatabase.h"
#include "game/modes/TeamDisplay.h"
#include "game/modes/career/RealCareer.h"

namespace Corvane::KeldarFootball {

namespace {

const ComponentRegistration<RealCareerStatisticsTopPlayers> kRealCareerStatisticsTopPlayers;

constexpr size_t kMaxPlayers = 5;

struct Plaque {
    const char *look, *ink;
};
constexpr Plaque kPlaques[] = {{"plaque gold", "ink"}, {"plaque silver", "night"}, {"plaque bronze", "ink"}};
constexpr Plaque kDefaultPlaque = {"plaque", "quiet"};

}  // namespace

std::vector<StatisticsTopPlayer> FindTopPlayers(SquadStat stat) {
    RealCareerProgress& progress = RealCareerProgress::Instance();
    std::vector<StatisticsTopPlayer> entries;
    for (const RealCareerProgressTeam& club : progress.MyLeague().teams) {
        const TeamStats* squad = progress.GetStatsForTeam(club.clubId);
        if (!squad) continue;
        for (const TeamPlayerDefinition* player : Database::Get<PlayerDatabase>().GetPlayersByTeamId(club.clubId)) {
            const PlayerStats* stats = squad->GetStatsForPlayer(player->playerId);
            if (stats) entries.push_back({player, StatValue(*stats, stat)});
        }
    }
    std::ranges::stable_sort(entries, std::greater(), &StatisticsTopPlayer::score);
    entries.resize(std::min(entries.size(), kMaxPlayers));
    return entries;
}

void RealCareerStatisticsTopPlayers::Describe(Type<RealCareerStatisticsTopPlayers>& type) {
    type.Base<RowList>();
    type.Fields<&RealCareerStatisticsTopPlayers::stat>();
}

void RealCareerStatisticsTopPlayers::Show() {
    const std::vector<StatisticsTopPlayer> entries = FindTopPlayers(stat);
    for (size_t i = 0; i < entries.size(); ++i) FillRow(GetOrCreateRow(i), entries[i], i);
    ShowRows(entries.size(), 0);
}

void RealCareerStatisticsTopPlayers::FillRow(Object& rowObject, const StatisticsTopPlayer& entry,
                                             size_t rowIndex) const {
    const TeamDefinition& club = *Database::Get<TeamDatabase>().GetTeamById(entry.player->teamId);
    const bool isMine = club.id == RealCareer::PlayerClubId();
    rowObject.Get<Panel>()->SetStyleName(isMine ? "row mine" : rowIndex % 2 == 0 ? "row odd" : "row even");

    const Plaque& plaque = rowIndex < std::size(kPlaques) ? kPlaques[rowIndex] : kDefaultPlaque;
    rowObject.FindDescendant("Plaque")->Get<Panel>()->SetStyleName(plaque.look);
    Text& number = *rowObject.FindDescendant("Place")->Get<Text>();
    number.SetContent(Format("{0}", int(rowIndex) + 1));
    number.color = PaletteColor(plaque.ink);

    Text& name = *rowObject.FindDescendant("Name")->Get<Text>();
    name.SetContent(TeamDisplay::NameAndNumberOf(*entry.player).ShortName());
    name.color = isMine ? PaletteColor("highlight") : Color();
    rowObject.FindDescendant("Crest")->Get<Image>()->SetSprite("small/" + TeamDisplay::BadgeOf(club).Address());
    rowObject.FindDescendant("Club")->Get<Text>()->SetContent(TeamDisplay::ShortNameOf(club));
    rowObject.FindDescendant("Score")->Get<Text>()->SetContent(StatText(entry.score, stat));
}

}  // namespace Corvane::KeldarFootball
