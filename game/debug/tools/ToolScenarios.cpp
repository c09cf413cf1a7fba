// Tests the developer tools in the menu with simulated touches: the dialog for typing a match result, and the debug
// buttons for quests.

#include "engine/app/App.h"
#include "engine/base/Format.h"
#include "game/debug/tools/DeveloperTools.h"
#include "game/debug/walks/LeagueWalkthrough.h"
#include "game/menu/app/MainMenu.h"
#include "game/modes/daily/DailyQuestsProgress.h"
#include "game/modes/season/SeasonProgress.h"

namespace Corvane::KeldarFootball {

namespace {

/// Tests the developer tool that ends a match with a typed result, in the first match of a season.
class TypedResultWalk final : public LeagueWalkthrough {
public:
    TypedResultWalk() : LeagueWalkthrough(SimulatedLeague::ForSeasonMode()) { name = "season/result"; }

    void Prepare() override {
        DeveloperTools::EnableForThisRun();
        Season::Cancel();
        ClearPendingSeasonEndScreens();
    }

    Routine Run(MenuNavigator& navigator, std::string) override {
        constexpr int kClub = 49;
        SimulatedTouches& thumbs = navigator.Touches();
        co_await navigator.GoHome(MenuNavigator::BackMethod::HeaderButton);
        co_await navigator.GoTo("season");
        co_await navigator.ChooseTeam(kClub);
        co_await thumbs.Tap("Season/Play");
        co_await navigator.WaitUntilScreenReady();

        const bool isHome = NextUnplayedGame(league.PlayerMatches())->homeTeamId == kClub;
        const std::string score = isHome ? "2-1" : "1-2";
        DeveloperTools::Instance()->TogglePanel();
        co_await thumbs.Tap("Result/Score");
        thumbs.TypeText(score + "\n");
        co_await NextFrame();
        const Ref<MainMenu> previousMenu(MainMenu::Instance());
        co_await thumbs.Tap("Result/Submit");
        co_await Until([&] { return !previousMenu && MainMenu::Instance(); });
        co_await navigator.WaitUntilScreenReady();
        DeveloperTools::Instance()->TogglePanel();
        const SeasonProgressTeam& row = *FindRow(SeasonProgress::Instance().Table(), kClub);
        Report(Format("typed score={0} played={1} points={2}", score, row.NumMatches(), row.NumPoints()));
    }
};

class QuestToolsWalk final : public MenuScenario {
public:
    QuestToolsWalk() { name = "quests/tools"; }

    void Prepare() override {
        DeveloperTools::EnableForThisRun();
        DailyQuestsProgress::Instance().Create();
        DailyQuestsProgress::Instance().SaveProgress();
    }

    Routine Run(MenuNavigator& navigator, std::string) override {
        static constexpr std::pair<std::string_view, const char*> kTools[] = {
            {"complete", "Quests/Tools/Easy"}, {"new", "Quests/Tools/New"}, {"reset", "Quests/Tools/Reset"}};
        co_await navigator.GoHome(MenuNavigator::BackMethod::HeaderButton);
        co_await navigator.GoTo("quests");
        for (const auto& [tool, button] : kTools) {
            co_await navigator.Touches().Tap(button);
            co_await navigator.WaitUntilScreenReady();
            const auto& quests = DailyQuestsProgress::Instance().Quests();
            const auto claimable =
                std::ranges::count_if(quests, [](const auto& entry) { return entry.second.IsClaimable(); });
            Report(Format("tool name={0} claimable={1}", tool, claimable));
        }
    }
};

const Registration<MenuScenario, TypedResultWalk> kTypedResultWalk;
const Registration<MenuScenario, QuestToolsWalk> kQuestToolsWalk;

}  // namespace

}  // namespace Corvane::KeldarFootball
