#include "game/debug/walks/MenuWalk.h"

#include <chrono>

#include "engine/app/App.h"
#include "engine/base/Format.h"
#include "engine/device/Preferences.h"
#include "game/debug/ReportText.h"
#include "game/debug/walks/MenuVisit.h"
#include "game/menu/app/MainMenu.h"

namespace Corvane::KeldarFootball {

namespace {

const ComponentRegistration<MenuWalk> kMenuWalk;

constexpr std::string_view kScreens[] = {"settings",    "help",     "events",       "quick-match", "training", "career",
                                         "team-editor", "trophies", "achievements", "quests",      "shop"};

/// The names of all menu screens. Screens opened from the events screen come last, ordered by game type.
std::vector<std::string_view> ScreenNames() {
    std::map<GameType, std::string_view> events;
    for (const MenuMode* mode : Registry<MenuMode>::All()) {
        if (mode->backTarget == "events" && mode->gameType != GameType::Unknown) events[mode->gameType] = mode->name;
    }
    std::vector<std::string_view> names(std::begin(kScreens), std::end(kScreens));
    for (const auto& [game, name] : events) names.push_back(name);
    return names;
}

constexpr float kFailureRate = 0.7f;

}  // namespace

bool MenuWalk::Exists(std::string_view name) { return name.empty() || name == "failing" || name == "returns"; }

void MenuWalk::StartWalk(const std::string& name) {
    GetWorld().GetService<DefaultRunTime>().seconds = 0;
    StartRoutine(name == "returns" ? TestAllReturns() : VisitAllScreens(name == "failing"));
}

Routine MenuWalk::EnterMenu() {
    using Moment = std::chrono::steady_clock;
    const auto realStart = Moment::now();
    const double simulatedStart = GetWorld().clock.Time();
    co_await navigator.LoadMenu();
    simulatedLoadTime = float(GetWorld().clock.Time() - simulatedStart);
    realLoadTime = std::chrono::duration<float>(Moment::now() - realStart).count();
}

// ---- Every screen ----

Routine MenuWalk::VisitAllScreens(bool shouldFailLoads) {
    co_await EnterMenu();
    Report(Format("menu shows={0} after={1:0.00} took={2:0.00}", MainMenu::Instance()->CurrentScreenName(),
                  simulatedLoadTime, realLoadTime));
    World& world = GetWorld();
    if (shouldFailLoads)
        world.loads.shouldFail = [&world](const std::string&) { return world.random.Value() < kFailureRate; };
    for (const MenuNavigator::BackMethod backMethod :
         {MenuNavigator::BackMethod::Header, MenuNavigator::BackMethod::Key}) {
        for (const std::string_view screen : ScreenNames()) co_await VisitScreen(screen, backMethod);
    }
    world.loads.shouldFail = nullptr;
    Report(Format("walk windows={0} shown={1} soon=0 failed={2} stuck={3}", shownCount + failedCount, shownCount,
                  failedCount, stuckCount));
    world.Quit();
}

Routine MenuWalk::VisitScreen(std::string_view screen, MenuNavigator::BackMethod backMethod) {
    co_await navigator.GoTo(screen);
    const MenuNavigator::Visit visit = navigator.LastVisit();
    co_await navigator.GoHome(backMethod);
    ++(visit.isShown ? shownCount : failedCount);
    Report(Format("window name={0} shown={1} after={2:0.00} back={3} presses={4}", screen, YesNo(visit.isShown),
                  visit.loadTime, backMethod == MenuNavigator::BackMethod::Header ? "header" : "key",
                  navigator.BackPressCount()));
    const std::string_view obstacle = navigator.HomeScreenObstacle();
    if (obstacle.empty()) co_return;
    ++stuckCount;
    Report(Format("stuck name={0} why={1}", screen, obstacle));
    co_await navigator.LoadMenu();
}

// ---- Returning to the menu in every possible state ----

struct MenuWalk::Return {
    bool basicsAreDone;
    GameType game;
    int finished, reward;
};

Routine MenuWalk::TestAllReturns() {
    static constexpr Return kReturns[] = {
        {false, GameType::Unknown, 0, 0},
        {false, GameType::QuickMatch, 0, 0},
        {true, GameType::Unknown, 0, 0},
        {true, GameType::QuickMatch, 0, 0},
        {true, GameType::Pratcise, 0, 0},
        {true, GameType::Pratcise, Core::TypePratcise, 0},
        {true, GameType::Unknown, Core::TypeSwipeUpdate, 0},
        // Unusual case: the season has ended, but the player has no club.
        {true, GameType::Unknown, Core::TypeSeason, Core::TypeSeason},
    };
    for (const Return& from : kReturns) co_await TestReturn(from);
    GetWorld().Quit();
}

Routine MenuWalk::TestReturn(const Return& from) {
    auto& preferences = GetWorld().GetService<Preferences>();
    if (from.basicsAreDone) MenuVisit::CompleteBasics();
    GameInfo::Instance().ResetGame();
    GameInfo::Instance().gameType = from.game;
    preferences.SetInt("finished", from.finished);
    preferences.SetInt("reward", from.reward);
    co_await EnterMenu();
    std::string shows(MainMenu::Instance()->CurrentScreenName());
    for (std::string last = shows; last == "finished" || last == "reward";) {
        co_await DismissScreen(last);
        last = MainMenu::Instance()->CurrentScreenName();
        shows += "+" + last;
    }
    Report(Format("return basics={0} game={1} finished={2} reward={3} shows={4} left={5} after={6:0.00} took={7:0.00}",
                  from.basicsAreDone ? "done" : "open", EnumName(from.game), from.finished, from.reward, shows,
                  preferences.GetInt("finished") + preferences.GetInt("reward"), simulatedLoadTime, realLoadTime));
}

Routine MenuWalk::DismissScreen(std::string_view screen) {
    const char* control = screen == "finished" ? "Finished/Continue" : "Reward/Shade";
    co_await navigator.Touches().Tap(control);
    co_await Until([screen] { return MainMenu::Instance()->CurrentScreenName() != screen; });
    co_await navigator.WaitUntilReady();
}

}  // namespace Corvane::KeldarFootball
