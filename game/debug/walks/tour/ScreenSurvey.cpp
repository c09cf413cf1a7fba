#include "game/debug/walks/tour/ScreenSurvey.h"

#include "engine/app/App.h"
#include "engine/app/ReportSuppressor.h"
#include "engine/base/Format.h"
#include "engine/device/Preferences.h"
#include "engine/gallery/Gallery.h"
#include "game/catalogue/modes/PratciseDatabase.h"
#include "game/debug/MatchEventDemo.h"
#include "game/debug/bots/LevelBot.h"
#include "game/debug/bots/MatchReporter.h"
#include "game/debug/walks/MenuScreenLauncher.h"
#include "game/foundation/app/GameInfo.h"
#include "game/foundation/texts/Loc.h"
#include "game/menu/app/MainMenu.h"

namespace Corvane::KeldarFootball {

namespace {

const ComponentRegistration<ScreenSurvey> kScreenSurvey;

constexpr float kShowTime = 1;       // how long each screen stays open, in seconds
constexpr Vec2 kEmptyPoint{0, 160};  // a point without controls

}  // namespace

void ScreenSurvey::OnCreate() { MenuScreenLauncher::UseSeparateSaves(GetWorld(), "screens", true); }

void ScreenSurvey::OnStart() {
    GetWorld().GetService<DefaultRunTime>().seconds = 0;
    const std::string& detail = GetObject().GetScene()->options;
    requestedPart = detail.substr(detail.rfind('/') + 1);
    GetWorld().MakePersistent(GetObject());
    layoutChecker = GetObject().Get<LayoutChecker>();
    StartRoutine(RunSurvey());
}

/// Runs the part of the survey given in the scene name, or all parts if none is given.
Routine ScreenSurvey::RunSurvey() {
    static constexpr std::pair<std::string_view, Routine (ScreenSurvey::*)()> kParts[] = {
        {"start", &ScreenSurvey::ShowSplashScreen}, {"menu", &ScreenSurvey::ShowMenu},
        {"levels", &ScreenSurvey::ShowLevels},      {"matches", &ScreenSurvey::ShowMatches},
        {"gallery", &ScreenSurvey::ShowGallery},
    };
    Loc::ChangeLanguage("en", false);
    {
        const ReportSuppressor suppressor;
        const LevelBotBlocker noBots;
        const bool isWhole =
            std::ranges::none_of(kParts, [this](const auto& part) { return requestedPart == part.first; });
        for (const auto& [name, see] : kParts) {
            if (isWhole || requestedPart == name) co_await (this->*see)();
        }
    }
    layoutChecker->PrintIssues();
    if (requestedPart.empty()) contentUsageTracker.PrintUnused();
    GetWorld().Quit();
}

Routine ScreenSurvey::ShowInEachLanguage(Routine (ScreenSurvey::*showScreens)()) {
    layoutChecker->checksAllLanguages = false;
    for (const Localization& each : Loc::Localizations()) {
        currentLanguage = each.languageLabel;
        Loc::ChangeLanguage(currentLanguage, false);
        co_await (this->*showScreens)();
    }
    currentLanguage = "en";
    Loc::ChangeLanguage(currentLanguage, false);
    layoutChecker->checksAllLanguages = true;
}

// ---- The start, and the menu ----

Routine ScreenSurvey::ShowSplashScreen() {
    constexpr float kSplashTime = 6;
    layoutChecker->SetScreenName("splash");
    layoutChecker->usesShortScreenshotDelay = true;
    const auto load = GetWorld().scenes.Load("splash");
    co_await load;
    const double end = GetWorld().clock.RealTime() + kSplashTime;
    co_await Until([&] { return !GetWorld().scenes.Find("splash") || GetWorld().clock.RealTime() > end; });
    layoutChecker->usesShortScreenshotDelay = false;
}

/// Shows every menu screen as it looks after the basic training. Then runs all automated menu scenarios, so that every
/// dialog appears, and finally shows the menu with the resulting progress in each language.
Routine ScreenSurvey::ShowMenu() {
    layoutChecker->SetScreenName("menu");
    GameInfo::Instance().ResetGame();
    GameInfo::Instance().gameType = GameType::Unknown;
    navigator.shouldSimulateMatches = true;
    MenuScreenLauncher::CompleteBasicTraining();
    co_await ShowMenuScreens();
    for (MenuScenario* scenario : Registry<MenuScenario>::All()) {
        if (scenario->quitsWhenDone && !scenario->playsRealMatches) co_await RunScenario(*scenario, "");
    }
    co_await ShowInEachLanguage(&ScreenSurvey::ShowMenuWithProgress);
}

Routine ScreenSurvey::ShowMenuWithProgress() {
    co_await ShowMenuScreens();
    for (MenuScenario* scenario : Registry<MenuScenario>::All()) {
        const std::vector<std::string> arguments =
            scenario->quitsWhenDone ? std::vector<std::string>() : scenario->PossibleArguments();
        for (const std::string& argument : arguments) co_await RunScenario(*scenario, argument);
    }
    for (const std::string_view moment : MenuScreenLauncher::PopupScreenNames()) {
        co_await navigator.LoadMenu();
        MenuScreenLauncher::ShowPopupScreen(moment);
        co_await RealSeconds(4 * kShowTime);
    }
}

Routine ScreenSurvey::ShowMenuScreens() {
    co_await navigator.LoadMenu();
    co_await RealSeconds(kShowTime);
    for (const MenuEntry* entry : MenuEntries()) {
        const std::string name(entry->name);
        MainMenu::Instance()->GoTo(name);
        co_await navigator.WaitUntilScreenReady();
        co_await RealSeconds(kShowTime);
    }
}

Routine ScreenSurvey::RunScenario(MenuScenario& scenario, std::string argument) {
    constexpr float kTimeout = 250;  // in seconds; on a long scenario, every screen has appeared by then
    for (const char* notice : {"finished", "reward"}) GetWorld().GetService<Preferences>().SetInt(notice, 0);
    GameInfo::Instance().ResetGame();
    GameInfo::Instance().gameType = GameType::Unknown;
    scenario.Prepare();
    co_await navigator.LoadMenu();
    const double end = GetWorld().clock.RealTime() + kTimeout;
    layoutChecker->SetScreenName("menu");
    // Scenarios that end the run don't wait for screenshots.
    layoutChecker->usesShortScreenshotDelay = scenario.quitsWhenDone;
    const std::string name = Format("menu/{0}{1}", scenario.name, argument);
    const Ref<RunningRoutine> walk = StartRoutine(scenario.Run(navigator, std::move(argument)));
    while (walk && GetWorld().clock.RealTime() < end) co_await NextFrame();
    StopRoutine(walk);
    layoutChecker->usesShortScreenshotDelay = false;
    if (!scenario.quitsWhenDone)
        layoutChecker->SetScreenName(name.ends_with('/') ? name.substr(0, name.size() - 1) : name);
    co_await RealSeconds(kShowTime);
    layoutChecker->SetScreenName("menu");
}

// ---- Levels ----

Routine ScreenSurvey::ShowLevels() {
    constexpr int kMaxTime = 200;
    for (LevelMode* mode : Registry<LevelMode>::All()) {
        for (int id = 1; id < kMaxTime; ++id) {
            if (mode->FindLevel(id)) co_await ShowLevel(*mode, id);
        }
    }
}

/// Shows a level's start screen, then its help, and then its pause menu.
Routine ScreenSurvey::ShowLevel(LevelMode& mode, int levelId) {
    constexpr float kTimeout = 5;
    GameInfo& info = GameInfo::Instance();
    info.ResetGame();
    info.SetPratciseGame(levelId);
    info.gameType = mode.gameType;
    layoutChecker->SetScreenName(mode.scenePrefix.empty() ? Format("level/{0}", levelId)
                                                          : Format("level/{0}-{1}", mode.scenePrefix, levelId));
    const auto& drills = Database::Get<PratciseDatabase>();
    const PratciseDefinition* drill = drills.GetPratciseById(mode.FindLevel(levelId)->pratciseId);
    const PratciseMatchDefinition* match = drill ? drills.GetPratciseMatchById(drill->matchId) : nullptr;
    if (match) {
        co_await ShowMatchLevel(*match);
        co_return;
    }
    const auto load = GetWorld().scenes.Load("level");
    co_await load;
    const double end = GetWorld().clock.RealTime() + kTimeout;
    co_await Until([&] { return GetWorld().clock.RealTime() > end || PratciseGame::Instance()->IsReady(); });
    const Ref<PratciseGame> host(PratciseGame::Instance());
    if (!host->Data()) co_return;
    co_await RealSeconds(kShowTime / 2);
    while (!host->IsPlaying() && GetWorld().clock.RealTime() < end)
        co_await navigator.Touches().Tap(kEmptyPoint, kShowTime);
    co_await RealSeconds(kShowTime / 4);
    host->HintClicked();
    layoutChecker->refreshTexts = [host] { host->HintBubbleDefaultText(); };
    co_await RealSeconds(kShowTime);
    host->HintClicked();
    co_await RealSeconds(kShowTime);
    host->PauseClicked();
    layoutChecker->refreshTexts = [host] {
        host->ResumeClicked();
        host->PauseClicked();
    };
    co_await RealSeconds(kShowTime);
    layoutChecker->refreshTexts = nullptr;
}

/// Shows a level that is played as part of a match.
Routine ScreenSurvey::ShowMatchLevel(const PratciseMatchDefinition& match) {
    constexpr float kMatchTime = 20;
    GameInfo& info = GameInfo::Instance();
    info.SetHomeTeamId(match.homeTeam, true, KitType::Home, 0);
    info.SetAwayTeamId(match.awayTeam, false, KitType::Away, 0);
    const auto load = GetWorld().scenes.Load("match");
    co_await load;
    GetWorld().FindFirst<MatchReporter>()->isSilent = true;
    co_await RealSeconds(kMatchTime);
}

// ---- Matches, and the gallery ----

Routine ScreenSurvey::ShowMatches() { co_await ShowInEachLanguage(&ScreenSurvey::ShowMatchEvents); }

Routine ScreenSurvey::ShowMatchEvents() {
    constexpr float kMaxTime = 60;
    for (const std::string_view moment : MatchEventDemo::EventNames()) {
        GameInfo::Instance().ResetGame();
        GameInfo::Instance().gameType = GameType::Unknown;
        layoutChecker->SetScreenName(Format("match/{0}", moment));
        const auto load = GetWorld().scenes.Load(Format("broadcast/{0}", moment));
        co_await load;
        const Ref<MatchEventDemo> broadcast(GetWorld().FindFirst<MatchEventDemo>());
        broadcast->keepsRunningAfterEvent = true;
        GetWorld().FindFirst<MatchReporter>()->isSilent = true;
        const double end = GetWorld().clock.RealTime() + kMaxTime;
        co_await Until([&] { return !broadcast || broadcast->IsEventOver() || GetWorld().clock.RealTime() > end; });
        if (GetWorld().IsFrozen()) GetWorld().Unfreeze();
        co_await NextFrame();
    }
}

Routine ScreenSurvey::ShowGallery() { co_await ShowInEachLanguage(&ScreenSurvey::ShowGalleryPages); }

Routine ScreenSurvey::ShowGalleryPages() {
    for (const GalleryPages::Entry& page : GalleryPages::All()) {
        Loc::ChangeLanguage(currentLanguage, false);  // the previous page may have changed the language
        layoutChecker->SetScreenName("gallery/" + page.name);
        const auto load = GetWorld().scenes.Load("gallery/" + page.name);
        co_await load;
        co_await RealSeconds(GetWorld().FindFirst<GalleryPage>()->DisplayTime());
    }
}

}  // namespace Corvane::KeldarFootball
