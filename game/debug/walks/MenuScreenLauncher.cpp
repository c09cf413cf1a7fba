#include "game/debug/walks/MenuScreenLauncher.h"

#include "engine/app/App.h"
#include "engine/device/DataFolder.h"
#include "engine/device/Preferences.h"
#include "game/debug/walks/MenuWalkthrough.h"
#include "game/foundation/texts/Loc.h"
#include "game/menu/app/MainMenu.h"
#include "game/modes/CareerProgress.h"
#include "game/modes/challenges/DailyChallengeProgress.h"

namespace Corvane::KeldarFootball {

namespace {

const ComponentRegistration<MenuScreenLauncher> kMenuScreenLauncher;

/// The screens that can't be opened with a button, and the functions that show them.
constexpr std::pair<std::string_view, void (*)(MainMenu&)> kPopupScreens[] = {
    {"reward", [](MainMenu& menu) { menu.RewardScreen(Core::LastBasicsTrophyId); }},
    {"finished", [](MainMenu& menu) { menu.CupFinished(Core::TypePratcise); }},
    {"level-up", [](MainMenu& menu) { menu.LevelUp(3, 4); }},
    {"rate", [](MainMenu& menu) { menu.AskForRating(); }},
};

}  // namespace

void MenuScreenLauncher::UseSeparateSaves(World& world, std::string_view folder, bool shouldClear) {
    auto& data = world.GetService<DataFolder>();
    const std::filesystem::path folderPath = data.Path() / folder;
    std::error_code error;
    if (shouldClear) std::filesystem::remove_all(folderPath, error);
    std::filesystem::create_directories(folderPath, error);
    data.SetPath(folderPath);
}

void MenuScreenLauncher::CompleteBasicTraining() {
    CareerProgress& progress = CareerProgress::Instance();
    if (!progress.Prepare() || progress.LastTrophyIsClaimed()) return;
    for (const CareerDefinition& node : Database::Get<CareerDatabase>().AllLevels()) {
        CareerProgressNode* known = progress.GetProgressById(node.id);
        if (known) known->open = known->completed = true;
        if (node.id == Core::BasicsLastTrophyNodeId) break;
    }
    progress.ContinueProgress(Core::BasicsLastTrophyNodeId);
    progress.SaveProgress();
}

std::vector<std::string_view> MenuScreenLauncher::PopupScreenNames() {
    std::vector<std::string_view> names;
    for (const auto& [name, show] : kPopupScreens) names.push_back(name);
    return names;
}

void MenuScreenLauncher::ShowPopupScreen(std::string_view wanted) {
    for (const auto& [name, show] : kPopupScreens) {
        if (name == wanted) show(*MainMenu::Instance());
    }
}

void MenuScreenLauncher::OnCreate() {
    const std::string& wanted = GetObject().GetScene()->options;
    UseSeparateSaves(GetWorld(), "visit", wanted == "returns");
}

void MenuScreenLauncher::OnStart() {
    const std::string wanted = GetObject().GetScene()->options;
    if (wanted != "returns") {
        CompleteBasicTraining();
        // Clear pending rewards and results from the previous run, because their screens would appear first.
        for (const char* notice : {"finished", "reward"}) GetWorld().GetService<Preferences>().SetInt(notice, 0);
        DailyChallengeProgress& challenges = DailyChallengeProgress::Instance();
        const auto end = challenges.Prepare() ? challenges.GetCycleOutcome() : std::nullopt;
        if (end) challenges.EndCycle(*end);
    }
    if (GetWorld().hasWindow) {  // without the splash screen, this has to be done here
        Core::ResetConstants();
        GetWorld().GetService<Loc>();
    }
    GetWorld().MakePersistent(GetObject());
    if (!GetWorld().hasWindow && MenuWalkthrough::HasWalkthrough(wanted))
        return GetObject().Add<MenuWalkthrough>().StartWalkthrough(wanted);
    if (MenuScenario* scenario = MenuScenario::Find(wanted)) return void(StartRoutine(RunScenario(*scenario, wanted)));
    GetWorld().scenes.Load("main_menu");
    StartRoutine(ShowScreen(wanted));
}

Routine MenuScreenLauncher::RunScenario(MenuScenario& scenario, std::string path) {
    if (scenario.quitsWhenDone) GetWorld().GetService<DefaultRunTime>().seconds = 0;
    scenario.Prepare();
    co_await navigator.LoadMenu();
    co_await scenario.Run(navigator, path.substr(std::min(scenario.name.size(), path.size())));
    if (scenario.quitsWhenDone && !GetWorld().hasWindow) co_return GetWorld().Quit();
    GetObject().Destroy();
}

Routine MenuScreenLauncher::ShowScreen(std::string screenName) {
    co_await Until([] { return MainMenu::Instance() && MainMenu::Instance()->HasStarted(); });
    ShowPopupScreen(screenName);
    const bool isHome = screenName.empty() || screenName == "home";
    const bool isKnown = isHome || FindEntry(screenName) || std::ranges::count(PopupScreenNames(), screenName);
    if (!isKnown) RejectScene(GetWorld(), "there is no menu screen or scenario \"" + screenName + "\"");
    MainMenu::Instance()->GoTo(screenName);
    GetObject().Destroy();
}

}  // namespace Corvane::KeldarFootball
