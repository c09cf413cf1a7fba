#include "game/debug/walks/LeagueWalkthrough.h"

#include "engine/base/Format.h"
#include "engine/device/Preferences.h"
#include "game/debug/walks/SimulatedMatch.h"
#include "game/menu/app/MainMenu.h"

namespace Corvane::KeldarFootball {

void LeagueWalkthrough::ClearPendingSeasonEndScreens() {
    auto& preferences = World::Get().GetService<Preferences>();
    preferences.SetInt("finished", 0);
    preferences.SetInt("reward", 0);
}

Routine LeagueWalkthrough::TapAndWait(SimulatedTouches::TouchTarget target) {
    ++tapCount;
    co_await navigator->Touches().Tap(target);
    co_await navigator->WaitUntilScreenReady();
}

Routine LeagueWalkthrough::ChooseClub(std::string_view screenName, int clubId, int tapsToClubList) {
    co_await navigator->GoHome(MenuNavigator::BackMethod::HeaderButton);
    co_await navigator->GoTo(screenName);
    co_await navigator->ChooseTeam(clubId);
    tapCount = tapsToClubList + 2;
    league.PrintMatchResult({});
}

Routine LeagueWalkthrough::PlayMatch(const char* playButtonPath) {
    const Clock& clock = World::Get().clock;
    const int round = NextUnplayedGame(league.PlayerMatches())->round;
    co_await TapAndWait(playButtonPath);
    ++tapCount;
    co_await navigator->Touches().Tap("QuickMatch/Play");
    const Ref<MainMenu> previousMenu(MainMenu::Instance());
    co_await Until([&] { return !previousMenu; });
    if (navigator->shouldSimulateMatches) {
        SimulateMatch();
        World::Get().scenes.Load("main_menu");
    }
    co_await navigator->WaitForMenu();
    const double returnTime = clock.Time();
    co_await navigator->WaitUntilScreenReady();
    const SeasonScheduleGame& game = league.PlayerMatches()[size_t(round) - 1];
    wasMatchSaved = game.wasPlayed;
    league.PrintMatchResult(game, Format(" touches={0} back={1:0.00}", tapCount, clock.Time() - returnTime));
    tapCount = 0;
}

}  // namespace Corvane::KeldarFootball
