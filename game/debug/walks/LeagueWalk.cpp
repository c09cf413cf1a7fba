#include "game/debug/walks/LeagueWalk.h"

#include "engine/base/Format.h"
#include "engine/device/Preferences.h"
#include "game/debug/walks/SimulatedMatch.h"
#include "game/menu/app/MainMenu.h"

namespace Corvane::KeldarFootball {

void LeagueWalk::ClearPendingEndings() {
    auto& preferences = World::Get().GetService<Preferences>();
    preferences.SetInt("finished", 0);
    preferences.SetInt("reward", 0);
}

Routine LeagueWalk::TapAndWait(SimulatedTouches::TouchTarget target) {
    ++touchCount;
    co_await navigator->Touches().Tap(target);
    co_await navigator->WaitUntilReady();
}

Routine LeagueWalk::ChooseClub(std::string_view screen, int clubId, int tapCount) {
    co_await navigator->GoHome(MenuNavigator::BackMethod::Header);
    co_await navigator->GoTo(screen);
    co_await navigator->ChooseTeam(clubId);
    touchCount = tapCount + 2;
    league.PrintStep({});
}

Routine LeagueWalk::PlayMatch(const char* playButton) {
    const Clock& clock = World::Get().clock;
    const int round = NextUnplayedGame(league.Games())->round;
    co_await TapAndWait(playButton);
    ++touchCount;
    co_await navigator->Touches().Tap("QuickMatch/Play");
    const Ref<MainMenu> previousMenu(MainMenu::Instance());
    co_await Until([&] { return !previousMenu; });
    if (navigator->simulatesMatches) {
        SimulateMatch();
        World::Get().scenes.Load("main_menu");
    }
    co_await navigator->AwaitReturn();
    const double returnTime = clock.Time();
    co_await navigator->WaitUntilReady();
    const SeasonScheduleGame& game = league.Games()[size_t(round) - 1];
    wasMatchSaved = game.wasPlayed;
    league.PrintStep(game, Format(" touches={0} back={1:0.00}", touchCount, clock.Time() - returnTime));
    touchCount = 0;
}

}  // namespace Corvane::KeldarFootball
