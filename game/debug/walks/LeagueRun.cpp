// Simulates whole league seasons without a pitch or a menu, and prints the results and tables.

#include <sstream>

#include "engine/app/App.h"
#include "game/catalogue/TeamDatabase.h"
#include "game/debug/walks/MenuScreenLauncher.h"
#include "game/debug/walks/SimulatedLeague.h"

namespace Corvane::KeldarFootball {

namespace {

void Play(const SimulatedLeague& league, int club) {
    if (!league.LoadSavedSeason() || !NextUnplayedGame(league.PlayerMatches())) {
        league.StartSeason(club);
        league.PrintMatchResult({});
    }
    while (NextUnplayedGame(league.PlayerMatches()) && league.SimulateNextMatch()) league.PrintLastMatchResult();
    league.PrintSeason();
}

void PrintTables(const SimulatedLeague& league) {
    if (!league.LoadSavedSeason()) return;
    league.PrintLastMatchResult();
    league.PrintSeason();
}

class LeagueRun final : public Component {
public:
    static void Describe(Type<LeagueRun>&) {}

    void OnCreate() override { MenuScreenLauncher::UseSeparateSaves(GetWorld(), "league", false); }
    void OnStart() override {
        std::istringstream words(GetObject().GetScene()->options);
        std::string what, club;
        std::getline(words, what, '/');
        std::getline(words, club);
        const SimulatedLeague &season = SimulatedLeague::ForSeasonMode(), &career = SimulatedLeague::ForCareerMode();
        if (what == "tables") {
            PrintTables(season);
            PrintTables(career);
        } else if (const auto* team = Database::Get<TeamDatabase>().GetTeamById(std::atoi(club.c_str()));
                   team && team->type == TeamType::Club) {
            Play(what == "career" ? career : season, team->id);
        } else {
            RejectScene(GetWorld(), "there is no club \"" + club + "\"");
        }
        GetWorld().Quit();
    }
};

const ComponentRegistration<LeagueRun> kLeagueRun;

}  // namespace

}  // namespace Corvane::KeldarFootball
