// Plays the daily challenges from the menu with simulated touches. One run simulates the levels of two days, another
// one plays the next level on the pitch.

#include "engine/app/App.h"
#include "engine/base/Format.h"
#include "game/debug/ReportText.h"
#include "game/debug/walks/MenuScenario.h"
#include "game/debug/walks/SimulatedMatch.h"
#include "game/debug/walks/TourNavigator.h"
#include "game/foundation/saves/SaveTransaction.h"
#include "game/menu/app/MainMenu.h"
#include "game/menu/challenges/DailyChallengesUI.h"
#include "game/modes/CareerProgress.h"

namespace Corvane::KeldarFootball {

namespace {

double Now() { return World::Get().clock.Time(); }

DailyChallengeProgress& Store() { return DailyChallengeProgress::Instance(); }
DailyChallengesUI* Window() {
    return dynamic_cast<DailyChallengesUI*>(FindMode(GameType::DailyChallenge)->ModeScreen());
}

Routine WriteName(MenuNavigator& navigator) {
    co_await navigator.Touches().Tap("NameEntry/Field");
    navigator.Touches().TypeText("Kicker\n");
    co_await navigator.Touches().Tap("NameEntry/Submit");
    co_await navigator.WaitUntilScreenReady();
}

class ChallengeScenario : public MenuScenario {
protected:
    Routine OpenChallenges(MenuNavigator& menuNavigator) {
        navigator = &menuNavigator;
        stuckCount = 0;
        co_await navigator->GoHome(MenuNavigator::BackMethod::HeaderButton);
        co_await navigator->GoTo("challenges");
        if (!Store().HasName()) co_await WriteName(*navigator);
        stuckCount += !Store().HasName();
    }

    /// Starts a level from the menu. Simulates a win with `stars` stars or, if `stars` is 0, plays the level on the
    /// pitch.
    Routine PlayLevel(int id, int stars) {
        const DailyChallengesUI* window = Window();
        const DailyChallengeBaseNode* node = window ? window->LevelMap().FindNode(id) : nullptr;
        if (!node) ++stuckCount;
        if (!node) co_return;
        if (window->SelectedNode() != node) co_await navigator->Touches().Tap(node);
        co_await navigator->WaitUntilScreenReady();
        const Ref<MainMenu> before(MainMenu::Instance());
        co_await navigator->Touches().Tap("Details/Play");
        co_await Until([&] { return !before; });
        if (stars > 0) {
            SimulateLevel(stars);
            World::Get().scenes.Load("main_menu");
        }
        co_await AwaitLevelMap();
        const DailyChallengeCycleItem& item = *Store().GetProgressById(id);
        Report(Format("node id={0} stars={1} opens={2} after={3:0.00}", id, Store().StarsOf(item), UnlockedLevel(item),
                      levelMapLoadTime));
    }

    MenuNavigator* navigator = nullptr;
    int stuckCount = 0;

private:
    /// Waits until the level map accepts taps or starts to unlock a level, and stores how long this took in
    /// `levelMapLoadTime`.
    Routine AwaitLevelMap() {
        co_await navigator->WaitForMenu();
        const double loaded = Now();
        co_await Until([] {
            const DailyChallengesUI* window = Window();
            return window && (window->LevelMap().IsUnlocking() || MainMenu::Instance()->IsAcceptingInput());
        });
        levelMapLoadTime = float(Now() - loaded);
        co_await navigator->WaitUntilScreenReady();
    }

    static std::string UnlockedLevel(const DailyChallengeCycleItem& item) {
        if (!item.completed) return "-";
        const size_t next = size_t(Store().IndexOf(item)) + 1;
        return next < Store().Items().size() ? std::to_string(Store().Items()[next].levelId) : "trophy";
    }

    float levelMapLoadTime = 0;
};

/// Plays two sets of daily challenges. Wins every level with one star in the first set, and with three stars in the
/// second, which earns promotion to the next division.
class ChallengeWalk final : public ChallengeScenario {
public:
    ChallengeWalk() { name = "challenges/walk"; }

    void Prepare() override {
        const SaveTransaction together;
        Store().Prepare();
        Store().Create();
        Store().SaveProgress();
        for (int division = 0; division <= DailyChallengeProgressLadder::kMaxDivision; ++division) {
            const auto* trophy = Database::Get<TrophyDatabase>().GetTrophyByChallengeDivision(division);
            CareerProgressNode* node = CareerProgress::Instance().GetProgressById(trophy->careerId);
            if (node) node->completed = false;
        }
        CareerProgress::Instance().SaveProgress();
    }

    Routine Run(MenuNavigator& menuNavigator, std::string) override {
        co_await OpenChallenges(menuNavigator);
        int cycles = 0, levels = 0;
        for (const int stars : {1, 3}) {
            for (int index = 0; index < DailyChallengeProgress::kLevelsPerCycle && stuckCount == 0; ++index, ++levels) {
                co_await PlayLevel(Store().Items()[size_t(index)].levelId, stars);
            }
            if (stuckCount == 0) co_await FinishCycle();
            cycles += stuckCount == 0;
        }
        Report(Format("walk cycles={0} levels={1} stuck={2}", cycles, levels, stuckCount));
        World::Get().clock.SetWallClock(Clock::SystemTime);
        Store().EndCycle({});  // by the system clock, the current cycle could end within a minute
    }

private:
    /// With the challenges screen open, skips to the end of the current set of challenges, and dismisses all screens
    /// that appear.
    Routine FinishCycle() {
        const int cycle = Store().CycleNum();
        navigator->LeaveApp(double(Store().SecondsLeft()));
        std::string shows;
        int trophy = 0;
        const double end = Now() + MenuNavigator::kTimeout;
        while (Store().CycleNum() == cycle && Now() < end) {
            co_await NextFrame();
            const bool isReward = MainMenu::Instance()->CurrentScreenName() == "reward";
            const DailyChallengesUI* window = Window();
            if (!isReward && !(window && window->DivisionUpWindow().IsUp())) continue;
            if (isReward) trophy = Store().Trophy()->id;
            shows += shows.empty() ? "" : "+";
            shows += isReward ? "reward" : "division-up";
            co_await navigator->WaitUntilScreenReady();
            co_await navigator->Touches().Tap(isReward ? "Reward/Shade" : "DivisionUp/Continue");
            co_await Until([&] {
                return (isReward ? MainMenu::Instance()->CurrentScreenName() != "reward" : !IsEndScreenOpen()) ||
                       Now() > end;
            });
        }
        co_await navigator->WaitUntilScreenReady();
        stuckCount += Store().CycleNum() == cycle;
        Report(Format("end cycle={0} shows={1} trophy={2} division={3} double={4}", cycle, shows, trophy,
                      Store().Division(), YesNo(Store().HasDoubleRewards())));
    }
    static bool IsEndScreenOpen() { return Window() && Window()->DivisionUpWindow().IsUp(); }
};

/// Plays the first unlocked daily challenge that hasn't been won yet, or the first one if all have been won.
class ChallengePlay final : public ChallengeScenario {
public:
    ChallengePlay() { name = "challenges/play", playsRealMatches = true; }

    Routine Run(MenuNavigator& menuNavigator, std::string) override {
        co_await OpenChallenges(menuNavigator);
        const auto& items = Store().Items();
        const auto next = std::ranges::find_if(items, [](const auto& item) { return item.open && !item.completed; });
        co_await PlayLevel((next == items.end() ? items.front() : *next).levelId, 0);
    }
};

/// Plays the daily challenges until the trophies of all divisions have been won.
class ChallengeStop final : public TourStop {
public:
    ChallengeStop() { name = "challenges"; }
    static constexpr double kCycleUpdateTime = 0.1;  // seconds until the game notices the new cycle

    bool IsDone() const override {
        return std::ranges::all_of(Database::Get<TrophyDatabase>().trophies, [](const TrophyDefinition& trophy) {
            return trophy.type != GameType::DailyChallenge || CareerProgress::Instance().IsTrophyClaimed(trophy.id);
        });
    }

    Routine TakeStep(TourNavigator& navigator) override {
        co_await navigator.OpenScreen(name);
        if (!navigator.IsScreenOpen(name)) co_return;
        if (!Store().HasName()) co_return co_await WriteName(navigator);
        const auto& items = Store().Items();
        const auto next = std::ranges::find_if(items, [](const auto& item) { return item.open && !item.completed; });
        if (next == items.end()) {
            navigator.LeaveApp(double(Store().SecondsLeft()));
            co_return co_await RealSeconds(kCycleUpdateTime);
        }
        const DailyChallengeBaseNode* node = Window()->LevelMap().FindNode(next->levelId);
        if (Window()->SelectedNode() != node) co_await navigator.Touches().Tap(node);
        co_await navigator.WaitUntilScreenReady();
        co_await navigator.Touches().Tap("Details/Play");
        co_await navigator.PlayPendingMatch();
    }
};

const Registration<TourStop, ChallengeStop> kChallengeStop;
const Registration<MenuScenario, ChallengeWalk> kChallengeWalk;
const Registration<MenuScenario, ChallengePlay> kChallengePlay;

}  // namespace

}  // namespace Corvane::KeldarFootball
