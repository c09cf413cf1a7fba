// Plays leagues through their stores, without pitch and screen, and writes down where they stand.

#include <sstream>

#include "game/debug/walks/LeagueSteps.h"
#include "game/debug/walks/MenuVisit.h"
#include "game/modes/SeasonProgress.h"

namespace Corvane::KeldarFootball {

namespace {

void PlaySeason(int club) {
    if (!Season::Load() || SeasonSchedule::Instance().SeasonEnded()) {
        Season::Begin(club, KitType::Home, 0);
        LeagueSteps::TellStep({});
    }
    while (SeasonSchedule::Instance().NextGame() && LeagueSteps::PlayNext()) LeagueSteps::TellLastStep();
    LeagueSteps::TellSeason();
}

void TellTables() {
    if (!Season::Load()) return;
    LeagueSteps::TellLastStep();
    LeagueSteps::TellSeason();
}

class LeagueRun final : public Component {
public:
    static void Describe(Type<LeagueRun>&) {}

    void OnCreate() override { MenuVisit::UseOwnData(GetWorld(), "league", false); }
    void OnStart() override {
        std::istringstream words(GetObject().GetScene()->detail);
        std::string what, club;
        std::getline(words, what, '/');
        std::getline(words, club);
        what == "tables" ? TellTables() : PlaySeason(std::max(std::atoi(club.c_str()), 1));
        GetWorld().Quit();
    }
};

const Register<LeagueRun> kRegistered;

}  // namespace

}  // namespace Corvane::KeldarFootball
