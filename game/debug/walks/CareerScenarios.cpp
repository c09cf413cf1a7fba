// Opens the pages of a club career that is in progress, or plays a career's first season with simulated touches.

#include "engine/app/App.h"
#include "engine/base/Format.h"
#include "game/debug/walks/LeagueWalkthrough.h"
#include "game/foundation/saves/Currency.h"
#include "game/menu/app/MainMenu.h"
#include "game/menu/career/RealCareerCosmetic.h"
#include "game/menu/career/RealCareerStatisticsUI.h"
#include "game/menu/career/RealCareerUI.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr int kClub = 3;

/// The tabs of the career's statistics page, and their names in scene paths and reports.
constexpr std::pair<std::string_view, RealCareerStatisticsSubsceneType> kTabs[] = {
    {"statistics/standings", RealCareerStatisticsSubsceneType::Standings},
    {"statistics/fixtures", RealCareerStatisticsSubsceneType::Fixtures},
    {"statistics/top-players", RealCareerStatisticsSubsceneType::TopPlayers},
    {"statistics/squad", RealCareerStatisticsSubsceneType::MyTeam}};

/// Starts a career and simulates five matches, unless there is already a career.
void EnsureCareer() {
    constexpr int kPlayed = 5;
    const SimulatedLeague& career = SimulatedLeague::ForCareerMode();
    if (career.LoadSavedSeason()) return;
    career.StartSeason(kClub);
    for (int i = 0; i < kPlayed; ++i) career.SimulateNextMatch();
}

/// Opens a page of the career. For example, the scene "menu/career/team" opens the team page, and
/// "menu/career/statistics/fixtures" opens the fixtures tab of the statistics page.
class CareerScenario final : public MenuScenario {
public:
    CareerScenario() { name = "career/", quitsWhenDone = false; }
    std::vector<std::string> PossibleArguments() const override {
        std::vector<std::string> pages{"", "team", "objectives", "statistics", "ended", "rewards"};
        for (const auto& [tab, type] : kTabs) pages.emplace_back(tab);
        return pages;
    }
    void Prepare() override { EnsureCareer(); }
    Routine Run(MenuNavigator& navigator, std::string page) override {
        if (!std::ranges::count(PossibleArguments(), page))
            RejectScene(World::Get(), "the career has no page \"" + page + "\"");
        MainMenu::Instance()->OpenEntry(FindMode(GameType::RealCareer));
        co_await navigator.WaitUntilScreenReady();
        auto& window = *MainMenu::Instance()->FindScreen<RealCareerUI>("career");
        constexpr std::pair<std::string_view, RealCareerSubscenes> kPages[] = {
            {"team", RealCareerSubscenes::TeamManagement},
            {"statistics", RealCareerSubscenes::Statistics},
            {"objectives", RealCareerSubscenes::SeasonObjectives}};
        for (const auto& [name, type] : kPages) {
            if (page.starts_with(name)) window.OpenSubscene(type);
        }
        for (const auto& [name, tab] : kTabs) {
            if (page == name) window.FindSubscene<RealCareerStatisticsUI>()->ChangeSubscene(tab, true);
        }
        if (page == "ended") window.ShowSeasonEndedPopup();
        if (page == "rewards") window.ShowRewardsPopup(10, 9, 800);
    }
};

/// Plays the first match of a career and simulates the rest of the season. Then visits the end-of-season screens and,
/// in the next season, every page of the career.
class CareerWalk final : public LeagueWalkthrough {
public:
    CareerWalk() : LeagueWalkthrough(SimulatedLeague::ForCareerMode()) { name = "career/walk"; }

    void Prepare() override {
        RealCareer::Cancel();
        ClearPendingSeasonEndScreens();
    }

    Routine Run(MenuNavigator& menuNavigator, std::string) override {
        navigator = &menuNavigator;
        pageCount = stuckCount = 0;
        co_await ChooseClub("career", kClub, 1);
        co_await PlayMatch("Career/Play");
        while (NextUnplayedGame(league.PlayerMatches()) && league.SimulateNextMatch()) league.PrintLastMatchResult();
        co_await VisitSeasonEnd();
        co_await VisitPages();
        Report(Format("walk pages={0} stuck={1}", pageCount, stuckCount));
    }

private:
    /// Taps a control that opens a page, and reports how long the page took to open.
    Routine OpenPage(std::string_view page, SimulatedTouches::TouchTarget control, RealCareerSubscenes expected,
                     RealCareerStatisticsSubsceneType tab = RealCareerStatisticsSubsceneType::None) {
        const Clock& clock = World::Get().clock;
        const double startTime = clock.Time();
        co_await TapAndWait(control);
        const auto isThere = [expected, tab] {
            const auto* window = MainMenu::Instance()->FindScreen<RealCareerUI>("career");
            if (!window || window->CurrentSubscene() != expected) return false;
            return expected != RealCareerSubscenes::Statistics ||
                   window->FindSubscene<RealCareerStatisticsUI>()->CurrentSubscene() == tab;
        };
        co_await Until([&] { return isThere() || clock.Time() > startTime + MenuNavigator::kTimeout; });
        ++(isThere() ? pageCount : stuckCount);
        Report(Format("page name={0} after={1:0.00}", page, clock.Time() - startTime));
    }

    /// Reopens the menu after the last match, as if the game had been restarted, and taps through the end-of-season
    /// screens.
    Routine VisitSeasonEnd() {
        co_await navigator->LoadMenu();
        co_await OpenPage("ended", "Ended/Next", RealCareerSubscenes::Main);
        league.PrintMatchResult({});
        co_await OpenPage("rewards", "Rewards/Continue", RealCareerSubscenes::Main);
    }

    /// Visits all tabs of the career's statistics page.
    Routine VisitStatistics() {
        constexpr const char* kPlaces[] = {"Pages/Statistics", "Statistics/FixturesTab", "Statistics/TopPlayersTab",
                                           "Statistics/MyTeamTab"};
        for (size_t i = 0; i < std::size(kTabs); ++i) {
            co_await OpenPage(kTabs[i].first, kPlaces[i], RealCareerSubscenes::Statistics, kTabs[i].second);
        }
        co_await TapAndWait("Header/Back");
    }

    Routine VisitPages() {
        co_await OpenPage("objectives", "Pages/Objectives", RealCareerSubscenes::SeasonObjectives);
        co_await OpenPage("main", "Header/Back", RealCareerSubscenes::Main);
        co_await VisitStatistics();
        co_await OpenPage("team", "Pages/Team", RealCareerSubscenes::TeamManagement);
        co_await BuyBadge();
        co_await SwapKits();
        co_await TapAndWait("Header/Back");
    }

    /// Buys a badge. If the player doesn't have enough coins, adds the missing ones first.
    Routine BuyBadge() {
        constexpr auto kBadges = RealCareerCosmeticDefinitionType::Logos;
        const RealCareerCosmeticDefinition& badge = *Database::Get<RealCareerDatabase>().GetCosmeticById(kBadges, 2);
        const int missing = badge.price - Currency::Instance().Coins();
        if (missing > 0) MainMenu::Instance()->GiveCoins(missing, false);
        co_await TapItemButton(badge);
        co_await TapAndWait("Buy/Yes");
        co_await Until([] { return World::Get().FindFirst<RealCareerBuyUI>(true)->IsHidden(); });
        co_await TapItemButton(badge);
        Report(Format("buy type={0} id={1} price={2} coins={3} owned={4} used={5}", EnumName(badge.type), badge.id,
                      badge.price, Currency::Instance().Coins(), RealCareerCosmetics::IsOwned(badge) ? "yes" : "no",
                      RealCareerCosmetics::IsEquipped(badge) ? "yes" : "no"));
    }

    /// Selects the away kit as the new home kit, so that the two kits are swapped.
    Routine SwapKits() {
        constexpr auto kKits = RealCareerCosmeticDefinitionType::PlayerKits;
        const RealCareerProgress& progress = RealCareerProgress::Instance();
        co_await TapAndWait("Categories/Home");
        const int away = progress.GetUsedCosmeticIdByType(kKits, false);
        co_await TapItemButton(*Database::Get<RealCareerDatabase>().GetCosmeticById(kKits, away));
        Report(Format("kits home={0} away={1}", progress.GetUsedCosmeticIdByType(kKits, true),
                      progress.GetUsedCosmeticIdByType(kKits, false)));
    }

    Routine TapItemButton(const RealCareerCosmeticDefinition& item) {
        const RealCareerCosmetic* tile = nullptr;
        World::Get().ForEach<RealCareerCosmetic>([&](const RealCareerCosmetic& each) {
            if (each.GetObject().IsActive() && &each.Def() == &item) tile = &each;
        });
        co_await TapAndWait(tile ? tile->GetObject().FindDescendant("Button") : nullptr);
    }

    int pageCount = 0, stuckCount = 0;
};

const Registration<MenuScenario, CareerScenario> kCareerScenario;
const Registration<MenuScenario, CareerWalk> kCareerWalk;

}  // namespace

}  // namespace Corvane::KeldarFootball
