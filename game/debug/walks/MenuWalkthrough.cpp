#include "game/debug/walks/MenuWalkthrough.h"

#include <chrono>

#include "engine/app/App.h"
#include "engine/base/Format.h"
#include "engine/device/Preferences.h"
#include "game/debug/ReportText.h"
#include "game/debug/walks/MenuScreenLauncher.h"
#include "game/menu/app/MainMenu.h"

namespace Corvane::KeldarFootball {

namespace {

const ComponentRegistration<MenuWalkthrough> kMenuWalkthrough;

constexpr std::string_view kScreens[] = {"settings",    "help",     "events",       "quick-match", "training", "career",
                                         "team-editor", "trophies", "achievements", "quests",      "shop"};

/// The names of all menu screens. Screens opened from the events screen come last, ordered by game type.
std::vector<std::string_view> ScreenNames() {
    std::map<GameType, std::string_view> events;
    for (const MenuMode* mode : Registry<MenuMode>::All()) {
        if (mode->backScreenName == "events" && mode->gameType != GameType::Unknown)
            events[mode->gameType] = mode->name;
    }
    std::vector<std::string_view> names(std::begin(kScreens), std::end(kScreens));
    for (const auto& [game, name] : events) names.push_back(name);
    return names;
}

constexpr float kFailureRate = 0.7f;

}  // namespace

bool MenuWalkthrough::HasWalkthrough(std::string_view name) {
    return name.empty() || name == "failing" || name == "returns";
}

void MenuWalkthrough::StartWalkthrough(const std::string& name) {
    GetWorld().GetService<DefaultRunTime>().seconds = 0;
    StartRoutine(name == "returns" ? TestAllEntryStates() : VisitAllScreens(name == "failing"));
}

Routine MenuWalkthrough::EnterMenu() {
    using Moment = std::chrono::steady_clock;
    const auto realStart = Moment::now();
    const double simulatedStart = GetWorld().clock.Time();
    co_await navigator.LoadMenu();
    simulatedLoadTime = float(GetWorld().clock.Time() - simulatedStart);
    realLoadTime = std::chrono::duration<float>(Moment::now() - realStart).count();
}

// ---- Every screen ----

Routine MenuWalkthrough::VisitAllScreens(bool shouldSimulateFailures) {
    co_await EnterMenu();
    Report(Format("menu shows={0} after={1:0.00} took={2:0.00}", MainMenu::Instance()->CurrentScreenName(),
                  simulatedLoadTime, realLoadTime));
    World& world = GetWorld();
    if (shouldSimulateFailures)
        world.loadQueue.shouldLoadFail = [&world](const std::string&) {
            return world.random.NextFloat() < kFailureRate;
        };
    for (const MenuNavigator::BackMethod backMethod :
         {MenuNavigator::BackMethod::HeaderButton, MenuNavigator::BackMethod::BackKey}) {
        for (const std::string_view screen : ScreenNames()) co_await VisitScreen(screen, backMethod);
    }
    world.loadQueue.shouldLoadFail = nullptr;
    Report(Format("walk windows={0} shown={1} soon=0 failed={2} stuck={3}", shownScreenCount + failedScreenCount,
                  shownScreenCount, failedScreenCount, stuckScreenCount));
    world.Quit();
}

Routine MenuWalkthrough::VisitScreen(std::string_view screenName, MenuNavigator::BackMethod backMethod) {
    co_await navigator.GoTo(screenName);
    const MenuNavigator::ScreenVisit visit = navigator.LastVisit();
    co_await navigator.GoHome(backMethod);
    ++(visit.isShown ? shownScreenCount : failedScreenCount);
    Report(Format("window name={0} shown={1} after={2:0.00} back={3} presses={4}", screenName, YesNo(visit.isShown),
                  visit.loadTime, backMethod == MenuNavigator::BackMethod::HeaderButton ? "header" : "key",
                  navigator.BackPressCount()));
    const std::string_view problem = navigator.FindHomeScreenProblem();
    if (problem.empty()) co_return;
    ++stuckScreenCount;
    Report(Format("stuck name={0} why={1}", screenName, problem));
    co_await navigator.LoadMenu();
}

// ---- Returning to the menu in every possible state ----

struct MenuWalkthrough::MenuEntryState {
    bool basicsAreDone;
    GameType game;
    int finished, reward;
};

Routine MenuWalkthrough::TestAllEntryStates() {
    static constexpr MenuEntryState kEntryStates[] = {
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
    for (const MenuEntryState& state : kEntryStates) co_await TestEntryState(state);
    GetWorld().Quit();
}

Routine MenuWalkthrough::TestEntryState(const MenuEntryState& state) {
    auto& preferences = GetWorld().GetService<Preferences>();
    if (state.basicsAreDone) MenuScreenLauncher::CompleteBasicTraining();
    GameInfo::Instance().ResetGame();
    GameInfo::Instance().gameType = state.game;
    preferences.SetInt("finished", state.finished);
    preferences.SetInt("reward", state.reward);
    co_await EnterMenu();
    std::string shows(MainMenu::Instance()->CurrentScreenName());
    for (std::string last = shows; last == "finished" || last == "reward";) {
        co_await DismissScreen(last);
        last = MainMenu::Instance()->CurrentScreenName();
        shows += "+" + last;
    }
    Report(Format("return basics={0} game={1} finished={2} reward={3} shows={4} left={5} after={6:0.00} took={7:0.00}",
                  state.basicsAreDone ? "done" : "open", EnumName(state.game), state.finished, state.reward, shows,
                  preferences.GetInt("finished") + preferences.GetInt("reward"), simulatedLoadTime, realLoadTime));
}

Routine MenuWalkthrough::DismissScreen(std::string_view screenName) {
    const char* control = screenName == "finished" ? "Finished/Continue" : "Reward/Shade";
    co_await navigator.Touches().Tap(control);
    co_await Until([screenName] { return MainMenu::Instance()->CurrentScreenName() != screenName; });
    co_await navigator.WaitUntilScreenReady();
}

}  // namespace Corvane::KeldarFootball
