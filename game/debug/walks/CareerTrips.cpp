// The club career from the menu, as somebody finds it who plays it.

#include "game/debug/walks/LeagueSteps.h"
#include "game/debug/walks/MenuTrip.h"
#include "game/menu/app/MainMenu.h"
#include "game/menu/career/RealCareerUI.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr int kClub = 3;

/// Five matches have been played if there was no career yet.
void FindOne() {
    constexpr int kPlayed = 5;
    const LeagueSteps& career = LeagueSteps::OfCareer();
    if (career.Load()) return;
    career.Begin(kClub);
    for (int i = 0; i < kPlayed; ++i) career.PlayNext();
}

/// "career/team" opens that page.
class CareerTrip final : public MenuTrip {
public:
    CareerTrip() { name = "career/", isWalk = false; }
    Routine Go(MenuGuide& guide, std::string page) override {
        FindOne();
        MainMenu::Instance()->OpenEntry(FindMode(GameModeType::RealCareer), true);
        co_await guide.Settle();
        auto& window = *MainMenu::Instance()->Window<RealCareerUI>("career");
        constexpr std::pair<std::string_view, RealCareerSubscenes> kPages[] = {
            {"team", RealCareerSubscenes::TeamManagement},
            {"statistics", RealCareerSubscenes::Statistics},
            {"objectives", RealCareerSubscenes::SeasonObjectives}};
        for (const auto& [name, type] : kPages) {
            if (page.starts_with(name)) window.OpenSubscene(type);
        }
        if (page == "ended") window.ShowSeasonEnded();
        if (page == "rewards") window.ShowRewards(10, 9);
    }
};

const Joins<MenuTrip, CareerTrip> kCareer;

}  // namespace

}  // namespace Corvane::KeldarFootball
