// Tests the map of all mini-games with simulated touches: opens each mini-game, plays it for a second, and leaves. A
// test checks the output.

#include "engine/app/App.h"
#include "engine/base/Format.h"
#include "game/debug/ReportText.h"
#include "game/debug/bots/LevelBot.h"
#include "game/debug/tools/DeveloperTools.h"
#include "game/debug/tools/LevelsDebugUI.h"
#include "game/debug/walks/MenuScenario.h"
#include "game/menu/app/MainMenu.h"

namespace Corvane::KeldarFootball {

namespace {

class LevelsDebugWalk final : public MenuScenario {
public:
    LevelsDebugWalk() { name = "levels-debug/walk", playsRealMatches = true; }

    void Prepare() override { DeveloperTools::EnableForThisRun(); }

    Routine Run(MenuNavigator& menuNavigator, std::string) override {
        const LevelBotBlocker botBlocker;
        navigator = &menuNavigator;
        co_await navigator->GoHome(MenuNavigator::BackMethod::HeaderButton);
        co_await navigator->GoTo(kScreen);
        const LevelsDebugUI* map = Map();
        std::vector<int> ids;
        for (const Ref<MapNode>& node : map->Nodes()) ids.push_back(node->Id());
        for (const int id : ids) co_await Play(id);
        co_await navigator->GoHome(MenuNavigator::BackMethod::HeaderButton);
    }

private:
    static constexpr std::string_view kScreen = "levels-debug";
    static constexpr float kPlayTime = 1;

    static LevelsDebugUI* Map() { return MainMenu::Instance()->FindScreen<LevelsDebugUI>(kScreen); }

    Routine Play(int id) {
        SimulatedTouches& thumbs = navigator->Touches();
        if (!Map()) co_await navigator->GoTo(kScreen);
        const MapNode* node = Map()->GetNodeById(id);
        if (!thumbs.CanTouch(node)) co_await thumbs.ScrollIntoView(node);
        co_await thumbs.Tap(node);
        co_await navigator->WaitUntilScreenReady();
        co_await thumbs.Tap("Details/Play");
        bool isStarted = false;
        if (thumbs.HasSucceeded()) co_await PlayBriefly(id, isStarted);
        Report(Format("level id={0} started={1} back={2}", id, YesNo(isStarted),
                      YesNo(MainMenu::Instance()->CurrentScreenName() == kScreen)));
    }

    /// Starts the level by tapping, plays it for a second, and returns to the menu through the pause menu. Sets
    /// `isStarted` to whether the right level has started.
    Routine PlayBriefly(int id, bool& isStarted) {
        constexpr float kTapInterval = 0.3f;
        SimulatedTouches& thumbs = navigator->Touches();
        const Clock& clock = World::Get().clock;
        const double end = clock.RealTime() + MenuNavigator::kTimeout;
        const auto isPlaying = [] { return PratciseGame::Instance() && PratciseGame::Instance()->IsPlaying(); };
        while (!isPlaying() && clock.RealTime() < end) {
            const bool isWaitingForTap = PratciseGame::Instance() && PratciseGame::Instance()->waitForTap;
            if (isWaitingForTap) co_await thumbs.Tap(Vec2(0));
            co_await RealSeconds(kTapInterval);
        }
        if (!isPlaying()) {
            co_await navigator->LoadMenu();
            co_return;
        }
        co_await Seconds(kPlayTime);
        isStarted = PratciseGame::Instance()->CareerDef()->id == id;
        co_await thumbs.Tap("Display/Pause");
        co_await thumbs.Tap("Result/Left/Button");
        co_await Until([] { return MainMenu::Instance() != nullptr; });
        co_await navigator->WaitUntilScreenReady();
    }

    MenuNavigator* navigator = nullptr;
};

const Registration<MenuScenario, LevelsDebugWalk> kLevelsDebugWalk;

}  // namespace

}  // namespace Corvane::KeldarFootball
