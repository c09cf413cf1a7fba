#include "game/debug/walks/MenuNavigator.h"

#include "game/menu/app/MainMenu.h"
#include "game/menu/pieces/CareerMode.h"
#include "game/menu/pieces/MainMenuButton.h"
#include "game/menu/pieces/teams/TeamList.h"

namespace Corvane::KeldarFootball {

namespace {
constexpr float kReactionTime = 0.3f;  // in seconds; if the menu hasn't reacted to a tap by then, the tap had no effect
constexpr int kTries = 20;
}  // namespace

MainMenu& MenuNavigator::Menu() const { return *MainMenu::Instance(); }

Routine MenuNavigator::LoadMenu() {
    bool isThere = false;
    for (int tries = 0; !isThere && tries < kTries; ++tries) {
        const auto load = owner.GetWorld().scenes.Load("main_menu");
        co_await load;
        isThere = load->Succeeded();
    }
    co_await WaitUntilScreenReady();
}

Routine MenuNavigator::WaitUntilScreenReady() {
    const Clock& clock = owner.GetWorld().clock;
    const double end = clock.Time() + kTimeout;
    while (clock.Time() < end) {
        const auto* tip = owner.GetWorld().FindFirst<MainMenuTutorial>();
        const bool isCovered = tip && !tip->IsHidden();
        if (MainMenu::Instance() && Menu().IsAcceptingInput() && !isCovered) co_return;
        if (isCovered && touches.CanTouch(tip)) co_await touches.Tap(tip);
        co_await NextFrame();
    }
}

// ---- Opening screens ----

/// The button on the home screen or the events screen that opens `screenName`, or nullptr.
const Object* MenuNavigator::FindScreenButton(std::string_view screenName) const {
    const Object* found = nullptr;
    const World& world = owner.GetWorld();
    world.ForEach<CareerMode>([&](const CareerMode& tile) {
        if (tile.GetObject().Name() == screenName) found = &tile.GetObject();
    });
    world.ForEach<MainMenuButton>([&](const MainMenuButton& button) {
        if (button.ScreenName() == screenName) found = &button.GetObject();
    });
    return found;
}

Routine MenuNavigator::GoTo(std::string_view screenName) {
    const Object* button = FindScreenButton(screenName);
    const bool isAtHome = button && button->Get<MainMenuButton>();
    // The events screen may fail to load, so tap again until it is open.
    for (int taps = 0; !isAtHome && Menu().CurrentScreenName() != "events" && taps < kTries; ++taps)
        co_await TapScreenButton("events");
    co_await TapScreenButton(screenName);
}

Routine MenuNavigator::TapScreenButton(std::string_view screenName) {
    lastVisit = {};
    const Ref<const Object> button(FindScreenButton(screenName));
    if (!button) co_return;
    const std::string from(Menu().CurrentScreenName());
    co_await touches.ScrollIntoView(button);
    co_await touches.Tap(button);
    const Clock& clock = owner.GetWorld().clock;
    const double touched = clock.Time();
    double lastMove = touched;
    while (Menu().CurrentScreenName() == from && clock.Time() < lastMove + kReactionTime) {
        co_await NextFrame();
        if (!Menu().IsAcceptingInput() && clock.Time() < touched + kTimeout) lastMove = clock.Time();
    }
    if (Menu().CurrentScreenName() != from) {
        lastVisit.isShown = true;
        co_await Until([&] { return Menu().IsAcceptingInput() || clock.Time() > touched + kTimeout; });
        lastMove = clock.Time();
    }
    lastVisit.loadTime = float(lastMove - touched);
    co_await WaitUntilScreenReady();
}

// ---- Going back ----

Routine MenuNavigator::GoHome(BackMethod backMethod) {
    backPressCount = 0;
    const Clock& clock = owner.GetWorld().clock;
    const double end = clock.Time() + kTimeout;
    while (Menu().CurrentScreenName() != "home" && clock.Time() < end) {
        const char* button = touches.CanTouch("Header/Back") ? "Header/Back" : "Header/Home";
        if (backMethod == BackMethod::BackKey) {
            touches.PressBack();
            co_await NextFrame();
        } else {
            co_await touches.Tap(button);
        }
        ++backPressCount;
        co_await NextFrame();
        co_await WaitUntilScreenReady();
    }
}

// ---- Teams and matches ----

Routine MenuNavigator::ChooseTeam(int teamId) {
    const Ref<TeamList> list(touches.FindVisibleObject("Page/Teams")->Get<TeamList>());
    int index = 0;
    while (index < list->TeamCount() && list->TeamAt(index).id != teamId) ++index;
    const Object* tile = &list->TileObjectAt(index);
    if (!touches.CanTouch(tile)) co_await touches.ScrollIntoView(tile);
    co_await touches.Tap(tile);
    co_await WaitUntilScreenReady();
    co_await touches.Tap("Choice/Accept");
    co_await WaitUntilScreenReady();
}

Routine MenuNavigator::PlayPendingMatch(std::function<void()> simulateMatch) {
    const Ref<MainMenu> before(MainMenu::Instance());
    co_await Until([&] { return !before; });
    if (simulateMatch) {
        simulateMatch();
        co_await LoadMenu();
        co_return;
    }
    co_await WaitForMenu();
    co_await WaitUntilScreenReady();
}

Routine MenuNavigator::WaitForMenu() {
    constexpr double kLongest = 30 * 60;  // duration of the longest match with extra time and penalties, in seconds
    const Clock& clock = owner.GetWorld().clock;
    const double end = clock.RealTime() + kLongest;
    while (!MainMenu::Instance() && clock.RealTime() < end) co_await NextFrame();
    co_await Until([] { return MainMenu::Instance() != nullptr; });
}

void MenuNavigator::LeaveApp(double secondsAway) {
    World& world = owner.GetWorld();
    world.SetFocused(false);
    world.clock.SkipWallTime(secondsAway);
    world.SetFocused(true);
}

// ---- Problems ----

std::string_view MenuNavigator::FindHomeScreenProblem() const {
    bool isLoading = false;
    owner.GetWorld().ForEach<LoadingIndicator>(
        [&](const LoadingIndicator& indicator) { isLoading |= indicator.IsActive(); });
    if (Menu().CurrentScreenName() != "home") return "home";
    if (!Menu().IsAcceptingInput()) return "buttons";
    return isLoading ? "indicator" : "";
}

}  // namespace Corvane::KeldarFootball
