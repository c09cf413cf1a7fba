#include "game/debug/walks/TourNavigator.h"

#include "engine/device/Preferences.h"
#include "game/debug/bots/LevelBot.h"
#include "game/debug/walks/SimulatedMatch.h"
#include "game/foundation/basics/Core.h"
#include "game/menu/app/MainMenu.h"
#include "game/menu/pieces/MapScreen.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr float kTapTimeout = 1, kReadTime = 0.5f;  // in seconds

/// The controls that dismiss reward and congratulations screens.
constexpr const char* kNotices[] = {"Reward/Shade",        "Finished/Continue", "LevelUp/Continue",
                                    "DivisionUp/Continue", "Ended/Next",        "Rewards/Continue"};

}  // namespace

bool TourNavigator::IsScreenOpen(std::string_view screenName) const {
    return MainMenu::Instance() && Menu().CurrentScreenName() == screenName;
}

Routine TourNavigator::DismissRewardScreens() {
    bool isNew = true;
    while (isNew) {
        isNew = false;
        co_await WaitUntilScreenReady();
        for (const char* notice : kNotices) {
            if (!Touches().CanTouch(notice)) continue;
            co_await Touches().Tap(notice, kTapTimeout);
            co_await RealSeconds(kReadTime);
            isNew = true;
        }
    }
}

Routine TourNavigator::OpenScreen(std::string_view screenName) {
    co_await DismissRewardScreens();
    if (IsScreenOpen(screenName)) co_return;
    if (!IsScreenOpen("home")) co_await GoHome(BackMethod::HeaderButton);
    co_await DismissRewardScreens();
    if (!IsScreenOpen(screenName)) co_await GoTo(screenName);
    co_await DismissRewardScreens();
}

Routine TourNavigator::OpenGameMode(std::string_view modeName, int teamId) {
    co_await OpenScreen(modeName);
    if (!IsScreenOpen("team-selection")) co_return;
    if (Touches().CanTouch("Info/Continue")) {
        co_await TapAndWait("Info/Continue");
    } else if (Touches().FindVisibleObject("Page/Teams")) {
        co_await ChooseTeam(teamId);
    }
    co_await DismissRewardScreens();
}

Routine TourNavigator::PlayMapNode(const MapScreen& map, int nodeId) {
    const MapNode* node = map.GetNodeById(nodeId);
    if (!node) co_return;
    if (map.SelectedNode() != node) {
        if (!Touches().CanTouch(node)) co_await Touches().ScrollIntoView(node);
        co_await Touches().Tap(node, kTapTimeout);
        co_await WaitUntilScreenReady();
    }
    co_await Touches().Tap("Details/Play", kTapTimeout);
}

Routine TourNavigator::TapAndWait(std::string_view controlName) {
    co_await Touches().Tap(controlName, kTapTimeout);
    co_await WaitUntilScreenReady();
}

Routine TourNavigator::PlayMatchFromPreview() {
    co_await WaitUntilScreenReady();
    co_await Touches().Tap("QuickMatch/Play", kTapTimeout);
    if (Touches().HasSucceeded()) co_await PlayPendingMatch();
}

// ---- The player's clock ----

void TourNavigator::SaveClockOffset(double extraSeconds) const {
    World& world = World::Get();
    const double ahead = double(world.clock.UnixSeconds()) - Clock::SystemTime().unixSeconds;
    world.GetService<Preferences>().SetInt(kClockOffsetKey, int(ahead + extraSeconds));
}

/// Saves the clock offset before leaving the app. Otherwise, if the run were killed, the next run would continue on an
/// earlier day.
void TourNavigator::LeaveApp(double secondsAway) {
    SaveClockOffset(secondsAway);
    World::Get().GetService<Preferences>().Save();
    MenuNavigator::LeaveApp(secondsAway);
}

// ---- Playing and simulating ----

Routine TourNavigator::PlayPendingMatch(std::function<void()>) {
    const Ref<MainMenu> previousMenu(MainMenu::Instance());
    World& world = World::Get();
    const bool isSimulated = !shouldPlayEveryMatch && hasPlayedMatch;
    std::optional<LevelBotBlocker> noBots;
    if (isSimulated) noBots.emplace();
    const double requestTime = world.clock.RealTime();
    co_await Until([&] {
        return !previousMenu ||
               (previousMenu->IsAcceptingInput() && world.clock.RealTime() > requestTime + kTapTimeout);
    });
    if (previousMenu) co_return;
    if (isSimulated) {
        co_await SimulatePendingMatch();
    } else {
        hasPlayedMatch = true;
        co_await WaitForMenu();
    }
    co_await DismissRewardScreens();
}

Routine TourNavigator::SimulatePendingMatch() {
    constexpr float kWinRate = 0.7f;
    World& world = World::Get();
    const bool isWon = world.random.NextFloat() < kWinRate;
    if (world.scenes.Find(Core::ScenePratcise)) {
        SimulateLevel(isWon ? world.random.Range(1, 4) : 0);
    } else {
        SimulateMatch(isWon);
    }
    co_await LoadMenu();
}

}  // namespace Corvane::KeldarFootball
