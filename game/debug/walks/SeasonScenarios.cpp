// Opens a season that is in progress, or plays a whole season with simulated touches.

#include "engine/app/App.h"
#include "engine/base/Format.h"
#include "game/debug/walks/LeagueWalkthrough.h"
#include "game/menu/app/MainMenu.h"
#include "game/modes/season/SeasonProgress.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr int kClub = 49;

/// Opens the season screen. If no season is in progress, first starts one and simulates five matches.
class SeasonScenario final : public MenuScenario {
public:
    SeasonScenario() { name = "season", quitsWhenDone = false; }
    Routine Run(MenuNavigator& navigator, std::string) override {
        constexpr int kPlayed = 5;
        if (!Season::Load()) {
            Season::Start(kClub, KitType::Home, 0);
            for (int i = 0; i < kPlayed; ++i) SimulatedLeague::ForSeasonMode().SimulateNextMatch();
        }
        MainMenu::Instance()->OpenEntry(FindMode(GameType::Season));
        co_await navigator.WaitUntilScreenReady();
    }
};

class SeasonWalk final : public LeagueWalkthrough {
public:
    SeasonWalk() : LeagueWalkthrough(SimulatedLeague::ForSeasonMode()) { name = "season/walk"; }

    void Prepare() override {
        Season::Cancel();
        ClearPendingSeasonEndScreens();
    }

    Routine Run(MenuNavigator& menuNavigator, std::string) override {
        navigator = &menuNavigator;
        co_await ChooseClub("season", kClub, 2);  // the taps open the events screen and the season
        while (const SeasonScheduleGame* next = NextUnplayedGame(league.PlayerMatches())) {
            const int round = next->round;
            co_await PlayMatch("Season/Play");
            if (!WasMatchSaved()) co_return Report("stuck round=" + std::to_string(round));
        }
        co_await End();
    }

private:
    /// Dismisses the end-of-season screens, and starts a new season.
    Routine End() {
        constexpr float kReadTime = 0.5f;
        std::string shows(MainMenu::Instance()->CurrentScreenName());
        for (std::string last = shows; last == "reward" || last == "finished";) {
            while (MainMenu::Instance()->CurrentScreenName() == last) {
                co_await navigator->Touches().Tap(last == "reward" ? "Reward/Shade" : "Finished/Continue", 1);
                co_await RealSeconds(kReadTime);
            }
            co_await navigator->WaitUntilScreenReady();
            last = MainMenu::Instance()->CurrentScreenName();
            shows += "+" + last;
        }
        const int rank = SeasonProgress::Instance().GetPosition(Season::PlayerClubId());
        co_await TapAndWait("Season/StartNew");
        co_await RealSeconds(kReadTime);
        co_await TapAndWait("ConfirmWindow/Yes");
        co_await Until([] { return MainMenu::Instance()->CurrentScreenName() != "season"; });
        const std::string_view next = MainMenu::Instance()->CurrentScreenName();
        Report(
            Format("end place={0} shows={1} again={2}", rank, shows, next == "team-selection" ? "team-choice" : next));
    }
};

const Registration<MenuScenario, SeasonScenario> kSeasonScenario;
const Registration<MenuScenario, SeasonWalk> kSeasonWalk;

}  // namespace

}  // namespace Corvane::KeldarFootball
