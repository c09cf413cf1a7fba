#include "game/debug/walks/LeagueWalk.h"

#include "engine/base/Format.h"
#include "engine/device/Preferences.h"
#include "game/debug/walks/DrawnMatch.h"
#include "game/menu/app/MainMenu.h"

namespace Corvane::KeldarFootball {

void LeagueWalk::ForgetEndings() {
    auto& preferences = World::Get().Use<Preferences>();
    preferences.SetInt("finished", 0);
    preferences.SetInt("reward", 0);
}

Routine LeagueWalk::Touch(SimulatedTouches::Place control) {
    ++touches;
    co_await guide->Touches().Tap(control);
    co_await guide->WaitUntilReady();
}

Routine LeagueWalk::ChooseClub(std::string_view screen, int club, int tapCount) {
    co_await guide->GoHome(MenuNavigator::Back::Header);
    co_await guide->GoTo(screen);
    co_await guide->TakeTeam(club);
    touches = tapCount + 2;
    league.PrintStep({});
}

Routine LeagueWalk::PlayMatch(const char* play) {
    const Clock& clock = World::Get().clock;
    const int round = NextUnplayed(league.Games())->round;
    co_await Touch(play);
    ++touches;
    co_await guide->Touches().Tap("QuickMatch/Play");
    const Ref<MainMenu> previousMenu(MainMenu::Instance());
    co_await Until([&] { return !previousMenu; });
    if (guide->simulatesMatches) {
        SimulateMatch();
        World::Get().scenes.Load("main_menu");
    }
    co_await guide->AwaitReturn();
    const double returnTime = clock.Time();
    co_await guide->WaitUntilReady();
    const SeasonScheduleGame& game = league.Games()[size_t(round) - 1];
    wasPlayed = game.wasPlayed;
    league.PrintStep(game, Format(" touches={0} back={1:0.00}", touches, clock.Time() - returnTime));
    touches = 0;
}

}  // namespace Corvane::KeldarFootball
