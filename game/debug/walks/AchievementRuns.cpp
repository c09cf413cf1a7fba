// Runs that test the achievements. They print or complete all achievements without opening the menu, or claim rewards
// in the menu with simulated touches.

#include "engine/app/App.h"
#include "engine/base/Format.h"
#include "game/debug/ReportText.h"
#include "game/debug/walks/MenuScenario.h"
#include "game/debug/walks/MenuScreenLauncher.h"
#include "game/debug/walks/TourNavigator.h"
#include "game/foundation/saves/Currency.h"
#include "game/menu/achievements/AchievementUI.h"
#include "game/menu/app/MainMenu.h"
#include "game/modes/ProgressEvents.h"
#include "game/modes/daily/AchievementProgress.h"

namespace Corvane::KeldarFootball {

namespace {

const AchievementDatabase& Achievements() { return Database::Get<AchievementDatabase>(); }
AchievementProgress& Progress() { return AchievementProgress::Instance(); }

void PrintAll() {
    for (const AchievementDefinition& achievement : Achievements().achievements) {
        const AchievementProgressItem& item = Progress().ProgressOf(achievement);
        const std::string_view state = Progress().IsClaimable(achievement)      ? "claimable"
                                       : Progress().IsFullyClaimed(achievement) ? "done"
                                                                                : "open";
        Report(Format("achievement id={0} category={1} stages={2} coins={3} value={4} claimed={5} state={6}",
                      achievement.id, ModeName(achievement.category), JoinNumbers(achievement.values),
                      JoinNumbers(achievement.rewards), item.currentProgress, item.claimedProgress, state));
    }
}

/// Adds progress to an achievement by reporting the same event as the game does. Distances are added in uneven steps,
/// as in a match.
void AddProgress(const AchievementDefinition& achievement) {
    constexpr float kPieces[] = {0.7f, 333.3f, 12.25f, 4711.5f};
    static size_t next = 0;
    const bool isDistance = achievement.id == Core::AchievementGeneralDistanceId;
    ProgressEvents::UpdateAchiev(achievement.id, isDistance ? kPieces[next++ % std::size(kPieces)] : 1);
}

/// Completes all stages of an achievement, and claims the reward of each stage as soon as it is reached.
void CompleteAndClaim(const AchievementDefinition& achievement) {
    while (!Progress().IsFullyClaimed(achievement)) {
        while (!Progress().IsClaimable(achievement)) AddProgress(achievement);
        const int stage = Progress().NextUnclaimedStage(achievement);
        Report(Format("reached id={0} stage={1} coins={2}", achievement.id, stage, achievement.rewards[size_t(stage)]));
        const int coins = Progress().ClaimReward(achievement);
        Report(Format("claimed id={0} stage={1} coins={2} balance={3}", achievement.id, stage, coins,
                      Currency::Instance().Coins()));
    }
}

class AchievementRun final : public Component {
public:
    static void Describe(Type<AchievementRun>&) {}

    void OnCreate() override {
        if (ShouldCompleteAll()) MenuScreenLauncher::UseSeparateSaves(GetWorld(), "achievements", false);
    }
    void OnStart() override {
        const std::string& options = GetObject().GetScene()->options;
        if (ShouldCompleteAll()) {
            CompleteAll();
        } else if (options.empty()) {
            PrintAll();
        } else {
            RejectScene(GetWorld(), "there is no run \"achievements/" + options + "\"");
        }
        GetWorld().Quit();
    }

private:
    bool ShouldCompleteAll() const { return GetObject().GetScene()->options == "all"; }

    static void CompleteAll() {
        int stages = 0, coins = 0, open = 0;
        for (const AchievementDefinition& achievement : Achievements().achievements) {
            CompleteAndClaim(achievement);
            stages += Progress().NextUnclaimedStage(achievement);
            for (int i = 0; i < Progress().NextUnclaimedStage(achievement); ++i)
                coins += achievement.rewards[size_t(i)];
            open += !Progress().IsFullyClaimed(achievement);
        }
        Report(Format("total achievements={0} stages={1} coins={2} open={3}", int(Achievements().achievements.size()),
                      stages, coins, open));
    }
};

size_t IndexOf(const AchievementUI& screen, AchievementCategoryType group) {
    const auto& groups = screen.Categories();
    const auto found = std::ranges::find(groups, group, [](const auto& each) { return each->Category(); });
    return size_t(found - groups.begin());
}

Routine ClaimReward(MenuNavigator& navigator, Ref<Achievement> row, int& stuck) {
    const AchievementDefinition& achievement = row->Definition();
    const int stage = Progress().NextUnclaimedStage(achievement), before = Currency::Instance().Coins();
    const Object* button = row->GetObject().FindDescendant("Claim");
    if (!navigator.Touches().CanTouch(button)) co_await navigator.Touches().ScrollIntoView(button);
    const Clock& clock = World::Get().clock;
    co_await navigator.Touches().Tap(button);
    const double tapped = clock.Time();
    co_await Until([row, &clock, tapped] { return !row->IsChangingStage() || clock.Time() > tapped + 5; });
    stuck += row->IsChangingStage() || Currency::Instance().Coins() == before;
    Report(Format("claim id={0} stage={1} coins={2} row={3} after={4:0.00}", achievement.id, stage,
                  Currency::Instance().Coins() - before, Progress().IsFullyClaimed(achievement) ? "done" : "next",
                  clock.Time() - tapped));
}

/// Claims all rewards in a category by tapping them. The achievements screen must be open. Stops if a reward can't be
/// claimed, and increments `stuck`.
Routine ClaimCategory(MenuNavigator& navigator, AchievementCategoryType category, int& stuck) {
    const Ref<AchievementUI> screen(MainMenu::Instance()->FindScreen<AchievementUI>("achievements"));
    const Object& group = screen->Categories()[IndexOf(*screen, category)]->GetObject();
    if (!navigator.Touches().CanTouch(&group)) co_await navigator.Touches().ScrollIntoView(&group);
    co_await navigator.Touches().Tap(&group);
    co_await navigator.WaitUntilScreenReady();
    while (stuck == 0) {
        const auto rows = screen->VisibleRows();
        const auto waits = std::ranges::find_if(
            rows, [](const Ref<Achievement>& row) { return Progress().IsClaimable(row->Definition()); });
        if (waits == rows.end()) break;
        co_await ClaimReward(navigator, *waits, stuck);
    }
    co_await navigator.WaitUntilScreenReady();
}

/// Resets all achievements, completes those in the Season category, and claims their rewards by tapping them.
class AchievementWalk final : public MenuScenario {
public:
    AchievementWalk() { name = "achievements/walk"; }

    void Prepare() override {
        Progress().Create();
        Progress().SaveProgress();
    }

    Routine Run(MenuNavigator& navigator, std::string) override {
        int stuck = 0;
        for (const AchievementDefinition* achievement : Achievements().GetAchievementsByCategory(kGroup)) {
            for (int i = 0; i < achievement->Total(); ++i) AddProgress(*achievement);
        }
        co_await navigator.GoHome(MenuNavigator::BackMethod::HeaderButton);
        co_await navigator.GoTo("achievements");
        const Ref<AchievementUI> screen(MainMenu::Instance()->FindScreen<AchievementUI>("achievements"));
        co_await ClaimCategory(navigator, kGroup, stuck);
        const size_t index = IndexOf(*screen, kGroup);
        Report(Format("group category={0} done={1} place={2} stuck={3}", EnumName(kGroup),
                      YesNo(screen->Categories()[index]->IsFullyClaimed()), int(index) + 1, stuck));
    }

private:
    static constexpr auto kGroup = AchievementCategoryType::Season;
};

class AchievementStop final : public TourStop {
public:
    AchievementStop() { name = "achievements"; }
    bool IsDone() const override { return !NextClaimable(); }

    Routine TakeStep(TourNavigator& navigator) override {
        co_await navigator.OpenScreen(name);
        const AchievementDefinition* next = NextClaimable();
        if (!navigator.IsScreenOpen(name) || !next) co_return;
        int stuck = 0;
        co_await ClaimCategory(navigator, next->category, stuck);
    }

private:
    static const AchievementDefinition* NextClaimable() {
        const auto& all = Achievements().achievements;
        const auto found =
            std::ranges::find_if(all, [](const AchievementDefinition& each) { return Progress().IsClaimable(each); });
        return found == all.end() ? nullptr : &*found;
    }
};

const Registration<TourStop, AchievementStop> kAchievementStop;
const ComponentRegistration<AchievementRun> kAchievementRun;
const Registration<MenuScenario, AchievementWalk> kAchievementWalk;

}  // namespace

}  // namespace Corvane::KeldarFootball
