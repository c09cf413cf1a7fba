// Starts quick matches with simulated touches, and opens the preview of a season match.

#include <chrono>

#include "engine/app/App.h"
#include "engine/base/EnumName.h"
#include "engine/base/Format.h"
#include "game/debug/walks/MenuScenario.h"
#include "game/foundation/texts/Loc.h"
#include "game/menu/app/MainMenu.h"
#include "game/menu/quickmatch/QuickMatchNew.h"

namespace Corvane::KeldarFootball {

namespace {

QuickMatchNew* Window() { return MainMenu::Instance()->FindScreen<QuickMatchNew>("quick-match"); }

// ---- The scene "menu/preview" ----

/// Opens the preview of a season match in which the player's club is the away team.
void ShowPreview() {
    constexpr int kHomeTeam = 4, kAwayTeam = 9;
    GameInfo& next = GameInfo::Instance();
    next.ResetGame();
    next.SetSeasonGame(1);
    next.SetHomeTeamId(kHomeTeam, false, KitType::Home, 0);
    next.SetAwayTeamId(kAwayTeam, true, KitType::Home, 0);
    MainMenu::Instance()->ShowMatchPreview({.gameType = GameType::Season,
                                            .homeTeamId = kHomeTeam,
                                            .awayTeamId = kAwayTeam,
                                            .title = Loc::Get("menu_season")});
}

class PreviewScenario final : public MenuScenario {
public:
    PreviewScenario() { name = "preview", quitsWhenDone = false; }
    Routine Run(MenuNavigator& navigator, std::string) override {
        ShowPreview();
        co_await navigator.WaitUntilScreenReady();
    }
};

// ---- The scene "menu/quick-match/walk" ----

/// A quick match to play, and the controls to tap before it starts. A name that ends with "last" or "second" refers to
/// that tile of a list.
struct Round {
    std::string_view name;
    std::vector<std::string_view> controls;
};

class QuickMatchWalk final : public MenuScenario {
public:
    QuickMatchWalk() { name = "quick-match/walk"; }

    Routine Run(MenuNavigator& menuNavigator, std::string) override {
        navigator = &menuNavigator;
        roundCount = stuckCount = 0;
        longestKitWait = 0;
        co_await navigator->GoHome(MenuNavigator::BackMethod::HeaderButton);
        co_await navigator->GoTo("quick-match");
        co_await ShowAllLists();
        static const Round kRounds[] = {
            {"offered", {}},
            {"clubs", {"Buttons/Clubs", "Lists/Home/last", "Lists/Away/second"}},
            {"nations", {"Buttons/Nations", "Lists/Home/last", "Lists/Away/second"}},
            {"kit", {"HomeMan"}},
            {"settings", {"MatchSettings", "Weather/Next", "Length/Next"}},
            {"random", {"Buttons/Random"}},
        };
        for (const Round& round : kRounds) co_await Play(round);
        co_await PlayPreview();
        Report(Format("walk rounds={0} dressed={1:0.00} stuck={2}", roundCount, longestKitWait, stuckCount));
    }

private:
    World& GetWorld() const { return World::Get(); }
    double Now() const { return GetWorld().clock.Time(); }

    // ---- Lists of teams ----

    Routine ShowAllLists() {
        constexpr int kRegions = 3;
        const char* const kKinds[] = {"Buttons/Clubs", "Buttons/Nations"};
        for (const char* kind : kKinds) {
            co_await navigator->Touches().Tap(kind);
            co_await PrintList();
            for (int i = 1; i < kRegions; ++i) {
                co_await navigator->Touches().Tap("Lists/Home/Region/Next");
                co_await PrintList();
            }
            co_await navigator->Touches().Tap("Lists/Home/Region/Next");
        }
    }

    /// Waits until all crests in the team list have loaded, then prints the number of teams and the longest frame time.
    Routine PrintList() {
        using Moment = std::chrono::steady_clock;
        const Ref<TeamList> list(navigator->Touches().FindVisibleObject("Lists/Home")->Get<TeamList>());
        float longest = 0;
        int frames = 0;
        do {
            const auto startTime = Moment::now();
            co_await NextFrame();
            longest = std::max(longest, std::chrono::duration<float, std::milli>(Moment::now() - startTime).count());
        } while (++frames < 3 || list->IsLoadingTiles() || IsLoading(*list));
        const TeamDefinition& team = *list->SelectedTeam();
        Report(Format("list teams={0} region={1} count={2} longest={3:0.0}", EnumName(team.type),
                      EnumName(TeamList::RegionOf(team)), list->TeamCount(), longest));
    }
    static bool IsLoading(const TeamList& list) {
        bool isLoading = false;
        list.GetObject().ForEach<Image>([&](const Image& image) { isLoading |= image.Sprite().IsLoading(); });
        return isLoading;
    }

    // ---- Quick matches ----

    Routine Play(const Round& round) {
        co_await navigator->GoHome(MenuNavigator::BackMethod::HeaderButton);
        co_await navigator->GoTo("quick-match");
        for (const std::string_view control : round.controls) co_await TapControl(control);
        co_await PlayMatch(round.name, int(round.controls.size()) + 2, true);
    }

    Routine TapControl(std::string_view control) {
        SimulatedTouches& touches = navigator->Touches();
        const Object* tile = TileOf(control);
        if (tile) {
            if (!touches.CanTouch(tile)) co_await touches.ScrollIntoView(tile);
            co_await touches.Tap(tile);
        } else {
            co_await touches.Tap(control);
        }
        const double touched = Now();
        co_await Until([] {
            return !Window()->FootballerModel(TeamSide::Home).KitLoading() &&
                   !Window()->FootballerModel(TeamSide::Away).KitLoading();
        });
        longestKitWait = std::max(longestKitWait, float(Now() - touched));
        co_await navigator->WaitUntilScreenReady();
    }
    /// The tile for a name such as "Lists/Home/last", or nullptr if `control` isn't a tile.
    const Object* TileOf(std::string_view control) const {
        const bool isLast = control.ends_with("/last");
        if (!isLast && !control.ends_with("/second")) return nullptr;
        auto* list = navigator->Touches().FindVisibleObject(control.substr(0, control.rfind('/')))->Get<TeamList>();
        return &list->TileObjectAt(isLast ? list->TeamCount() - 1 : 1);
    }

    Routine PlayMatch(std::string_view name, int touches, bool comesBack) {
        ++roundCount;
        const double startTime = Now();
        co_await navigator->Touches().Tap("QuickMatch/Play");
        const double touched = Now();
        const Ref<MainMenu> menu(MainMenu::Instance());
        co_await Until([&] { return !menu || Now() - startTime > MenuNavigator::kTimeout; });
        if (menu) {
            ++stuckCount;
            co_return co_await navigator->LoadMenu();
        }
        const GameInfo& next = GameInfo::Instance();
        Report(
            Format("match round={0} touches={1} game={2} home={3} away={4} human={5} kits={6}+{7} stadium={8} "
                   "weather={9} length={10} mode={11} after={12:0.00}",
                   name, touches, EnumName(next.gameType), next.homeTeamId, next.awayTeamId,
                   next.homeTeamIsPc ? "home" : "away", EnumName(next.homeTeamKit), EnumName(next.awayTeamKit),
                   next.stadiumID, next.weatherID, next.matchLength, EnumName(next.specialMode), Now() - touched));
        const double left = Now();
        if (!comesBack) GameInfo::Instance().ResetGame();
        co_await navigator->LoadMenu();
        if (!comesBack) co_return;
        const TeamChoice home = Window()->SelectedTeam(TeamSide::Home), away = Window()->SelectedTeam(TeamSide::Away);
        Report(Format("back home={0} away={1} kits={2}+{3} after={4:0.00}", home.teamId, away.teamId,
                      EnumName(home.kitType), EnumName(away.kitType), Now() - left));
    }

    Routine PlayPreview() {
        co_await navigator->GoHome(MenuNavigator::BackMethod::HeaderButton);
        ShowPreview();
        co_await Until([] { return Window() && Window()->IsPreview() && !Window()->IsHidden(); });
        co_await navigator->WaitUntilScreenReady();
        co_await PlayMatch("preview", 1, false);
    }

    MenuNavigator* navigator = nullptr;
    int roundCount = 0, stuckCount = 0;
    float longestKitWait = 0;  // the longest wait for the footballers' kits to load, in seconds
};

const Registration<MenuScenario, PreviewScenario> kPreviewScenario;
const Registration<MenuScenario, QuickMatchWalk> kQuickMatchWalk;

}  // namespace

}  // namespace Corvane::KeldarFootball
