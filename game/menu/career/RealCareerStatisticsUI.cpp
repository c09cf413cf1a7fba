#include "game/menu/career/RealCareerStatisticsUI.h"

#include "engine/base/Format.h"
#include "game/catalogue/TeamDatabase.h"
#include "game/foundation/texts/Loc.h"
#include "game/menu/app/MainMenu.h"

namespace Corvane::KeldarFootball {

namespace {

const ComponentRegistration<RealCareerStatisticsUI> kRealCareerStatisticsUI;

StandingsZone ZoneOf(int league, int position) {
    const int nextLeague = RealCareer::NextLeagueId(league, position);
    return nextLeague < league   ? StandingsZone::Promotion
           : nextLeague > league ? StandingsZone::Relegation
                                 : StandingsZone::None;
}

}  // namespace

void RealCareerStatisticsUI::Describe(Type<RealCareerStatisticsUI>& type) {
    type.Base<RealCareerSubsceneUI>();
    type.Fields<&RealCareerStatisticsUI::layers, &RealCareerStatisticsUI::tabs,
                &RealCareerStatisticsUI::leagueSelector>();
    type.Field("league", &RealCareerStatisticsUI::leagueText);
    type.Fields<&RealCareerStatisticsUI::standings, &RealCareerStatisticsUI::fixtures,
                &RealCareerStatisticsUI::topPlayers, &RealCareerStatisticsUI::myTeam>();
    type.Action("ChangeSubscene", &RealCareerStatisticsUI::OnTabClicked);
    type.Action("ChangeLeague", &RealCareerStatisticsUI::ChangeLeague);
}

/// Opens the tab with the league table or, when the player returns from the shop, the previous tab.
void RealCareerStatisticsUI::Show() {
    using enum RealCareerStatisticsSubsceneType;
    const bool isBack = MainMenu::Instance()->PreviousSelectedContext.id == int(RealCareerSubscenes::Statistics);
    ChangeSubscene(isBack && currentSubscene != None ? currentSubscene : Standings, true);
}

void RealCareerStatisticsUI::ChangeSubscene(RealCareerStatisticsSubsceneType tab, bool isInstant) {
    using enum RealCareerStatisticsSubsceneType;
    currentSubscene = tab;
    const int club = RealCareer::PlayerClubId(), layer = int(tab) - 1;
    layers->Show(layer, isInstant);
    for (size_t i = 0; i < tabs.size(); ++i) tabs[i]->SetStyleName(int(i) == layer ? "button chosen" : "button blue");
    leagueSelector->SetActive(tab == Standings);

    RealCareerProgress& progress = RealCareerProgress::Instance();
    if (tab == Standings) ShowStandings(progress.MyLeagueId());
    if (tab == Fixtures) fixtures->Show(RealCareerSchedule::Instance().AllMyGames(), club);
    if (tab == TopPlayers) std::ranges::for_each(topPlayers, [](const auto& list) { list->Show(); });
    if (tab == MyTeam) myTeam->Show(*Database::Get<TeamDatabase>().GetTeamById(club), progress.GetStatsForTeam(club));
}

void RealCareerStatisticsUI::OnTabClicked(RealCareerStatisticsSubsceneType tab) {
    AudioManager::PlayClickSound();
    ChangeSubscene(tab);
}

void RealCareerStatisticsUI::ChangeLeague(bool forward) {
    AudioManager::PlayClickSound();
    const int last = RealCareer::kLeagueCount;
    ShowStandings(forward ? shownLeagueId % last + 1 : (shownLeagueId + last - 2) % last + 1);
}

void RealCareerStatisticsUI::ShowStandings(int leagueId) {
    shownLeagueId = leagueId;
    leagueText->SetContent(Format(Loc::Get("label_league_x"), leagueId));
    std::vector<StandingsRow> rows;
    for (const RealCareerProgressTeam& team : RealCareerProgress::Instance().AllLeagues()[size_t(leagueId) - 1].teams) {
        const StandingsZone zone = ZoneOf(leagueId, int(rows.size()) + 1);
        rows.push_back({team.clubId, StandingsValues(team), zone, team.RecentOutcomes(team.NumMatches())});
    }
    standings->Show(rows, RealCareer::PlayerClubId());
}

}  // namespace Corvane::KeldarFootball
