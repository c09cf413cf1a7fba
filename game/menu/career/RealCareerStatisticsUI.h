#pragma once

#include "game/menu/career/RealCareerStatisticsTopPlayers.h"
#include "game/menu/career/RealCareerUI.h"
#include "game/menu/pieces/FixtureList.h"
#include "game/menu/pieces/StandingsTable.h"
#include "game/menu/pieces/teams/UserProfileDetail.h"

namespace Corvane::KeldarFootball {

enum class RealCareerStatisticsSubsceneType { None, Standings, Fixtures, TopPlayers, MyTeam };

/// The statistics page. Its tabs show the tables of all leagues, the club's matches, the league's best footballers, and
/// the club's squad.
class RealCareerStatisticsUI final : public RealCareerSubsceneUI {
public:
    static void Describe(Type<RealCareerStatisticsUI>& type);
    void Show() override;

    void ChangeSubscene(RealCareerStatisticsSubsceneType tab, bool isInstant = false);
    RealCareerStatisticsSubsceneType CurrentSubscene() const { return currentSubscene; }
    /// Shows the table of the next or previous league. Wraps around at both ends.
    void ChangeLeague(bool forward);

private:
    void OnTabClicked(RealCareerStatisticsSubsceneType tab);
    void ShowStandings(int leagueId);

    Ref<LayerStack> layers;
    std::vector<Ref<Panel>> tabs;  // the tab buttons, in the order of the layers
    Ref<Object> leagueSelector;
    Ref<Text> leagueText;
    Ref<StandingsTable> standings;
    Ref<FixtureList> fixtures;
    std::vector<Ref<RealCareerStatisticsTopPlayers>> topPlayers;
    Ref<UserProfileDetail> myTeam;
    RealCareerStatisticsSubsceneType currentSubscene = RealCareerStatisticsSubsceneType::None;
    int shownLeagueId = 0;
};

}  // namespace Corvane::KeldarFootball
