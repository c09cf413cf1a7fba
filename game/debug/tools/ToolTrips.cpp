// Tests of the developer tools in the menu with simulated touches: typing a match result, and the debug buttons for
// quests.

#include "engine/app/App.h"
#include "engine/base/Format.h"
#include "game/debug/tools/DeveloperTools.h"
#include "game/debug/walks/LeagueWalk.h"
#include "game/menu/app/MainMenu.h"
#include "game/modes/daily/DailyQuestsProgress.h"
#include "game/modes/season/SeasonProgress.h"

namespace Corvane::KeldarFootball {

namespace {

/// Enters a result for the first match of a season.
class TypedResultWalk final : public LeagueWalk {
public:
    TypedResultWalk() : LeagueWalk(LeagueSteps::OfSeason()) { name = "season/result"; }

    void Prepare() override {
        DeveloperTools::EnableForThisRun();
        Season::Cancel();
        ForgetEndings();
    }

    Routine Go(MenuNavigator& walker, std::string) override {
        constexpr int kClub = 49;
        SimulatedTouches& thumbs = walker.Touches();
        co_await walker.GoHome(MenuNavigator::Back::Header);
        co_await walker.GoTo("season");
        co_await walker.TakeTeam(kClub);
        co_await thumbs.Tap("Season/Play");
        co_await walker.WaitUntilReady();

        const bool isHome = NextUnplayed(league.Games())->homeTeamId == kClub;
        const std::string score = isHome ? "2-1" : "1-2";
        DeveloperTools::Instance()->PanelClicked();
        co_await thumbs.Tap("Result/Score");
        thumbs.Write(score + "\n");
        co_await NextFrame();
        const Ref<MainMenu> before(MainMenu::Instance());
        co_await thumbs.Tap("Result/Submit");
        co_await Until([&] { return !before && MainMenu::Instance(); });
        co_await walker.WaitUntilReady();
        DeveloperTools::Instance()->PanelClicked();
        const SeasonProgressTeam& row = *FindRow(SeasonProgress::Instance().Table(), kClub);
        Report(Format("typed score={0} played={1} points={2}", score, row.NumMatches(), row.NumPoints()));
    }
};

class QuestToolsWalk final : public MenuTrip {
public:
    QuestToolsWalk() { name = "quests/tools"; }

    void Prepare() override {
        DeveloperTools::EnableForThisRun();
        DailyQuestsProgress::Instance().Create();
        DailyQuestsProgress::Instance().SaveProgress();
    }

    Routine Go(MenuNavigator& walker, std::string) override {
        static constexpr std::pair<std::string_view, const char*> kTools[] = {
            {"complete", "Quests/Tools/Easy"}, {"new", "Quests/Tools/New"}, {"reset", "Quests/Tools/Reset"}};
        co_await walker.GoHome(MenuNavigator::Back::Header);
        co_await walker.GoTo("quests");
        for (const auto& [tool, button] : kTools) {
            co_await walker.Touches().Tap(button);
            co_await walker.WaitUntilReady();
            const auto& quests = DailyQuestsProgress::Instance().Quests();
            const auto claimable =
                std::ranges::count_if(quests, [](const auto& entry) { return entry.second.IsClaimable(); });
            Report(Format("tool name={0} claimable={1}", tool, claimable));
        }
    }
};

const Registration<MenuTrip, TypedResultWalk> kTypedResultWalk;
const Registration<MenuTrip, QuestToolsWalk> kQuestToolsWalk;

}  // namespace

}  // namespace Corvane::KeldarFootball
