// Completes the daily quests with simulated touches, one set per day, until the first kit has been won.

#include "engine/app/App.h"
#include "engine/base/Format.h"
#include "game/debug/walks/MenuScenario.h"
#include "game/debug/walks/QuestSteps.h"
#include "game/debug/walks/TourNavigator.h"
#include "game/foundation/saves/SaveTransaction.h"
#include "game/menu/app/MainMenu.h"
#include "game/menu/quests/DailyQuestsUI.h"
#include "game/modes/CosmeticsProgress.h"

namespace Corvane::KeldarFootball {

namespace {

DailyQuestsProgress& Progress() { return DailyQuestsProgress::Instance(); }

class QuestWalk : public MenuScenario {
public:
    QuestWalk() { name = "quests/walk"; }

    /// Resets the quests and removes all kits that the player owns. Also freezes the wall clock, so that a new day only
    /// begins when this run skips ahead.
    void Prepare() override {
        World::Get().clock.SetWallClock([now = Clock::SystemTime()] { return now; });
        const SaveTransaction together;
        CosmeticsProgress::Instance().Clear();
        CosmeticsProgress::Instance().SaveProgress();
        Progress().Create();
        Progress().SaveProgress();
    }

    Routine Run(MenuNavigator& menuNavigator, std::string) override {
        navigator = &menuNavigator;
        claimCount = rewardCount = stuckCount = 0;
        hasKit = false;
        while (!hasKit && stuckCount == 0) co_await PlayDay(menuNavigator);
        co_await navigator->GoHome(MenuNavigator::BackMethod::HeaderButton);
        World::Get().clock.SetWallClock(Clock::SystemTime);
        Report(Format("walk claims={0} rewards={1} stuck={2}", claimCount, rewardCount, stuckCount));
    }

    bool HasKit() const { return hasKit; }
    void ResetErrors() { stuckCount = 0; }

    /// Completes the day's quests and claims their rewards. Then skips to midnight while the quests screen is still
    /// open.
    Routine PlayDay(MenuNavigator& menuNavigator) {
        navigator = &menuNavigator;
        co_await navigator->GoHome(MenuNavigator::BackMethod::HeaderButton);
        for (const auto& [difficulty, quest] : Progress().Quests()) CompleteQuest(quest);
        co_await navigator->GoTo("quests");
        if (!Screen() || Screen()->IsHidden()) co_return;
        DailyQuestsProgress::RewardClaimed.Subscribe<&QuestWalk::RecordReward>(this);
        for (int slot = 0; slot < DailyQuestsProgress::kQuestCount && !hasKit && stuckCount == 0; ++slot)
            co_await Claim(slot);
        DailyQuestsProgress::RewardClaimed.Unsubscribe<&QuestWalk::RecordReward>(this);
        if (hasKit || stuckCount > 0) co_return;
        navigator->LeaveApp(double(Progress().SecondsLeft()));
        co_await NextFrame();
        co_await NextFrame();
        co_await navigator->WaitUntilScreenReady();
        stuckCount += Progress().SecondsLeft() <= 0;
    }

private:
    struct ClaimedReward {
        DailyQuestRewardProgressItem reward;
        int coins = 0;
    };
    void RecordReward(const DailyQuestRewardProgressItem& reward, int coins) { claimedReward = {reward, coins}; }

    Routine Claim(int slot) {
        const DailyQuestProgressItem quest = *Progress().Quests().Find(slot);
        if (quest.claimed) co_return;  // the quest was claimed before the run was interrupted
        const DailyQuestRewardProgressItem* reward = Progress().ActiveReward();
        const int before = Currency::Instance().Coins();
        claimedReward.reset();
        co_await navigator->Touches().Tap(Screen()->GetQuest(slot).GetObject().FindDescendant("Claim"));
        co_await NextFrame();
        if (!Progress().Quests().Find(slot)->claimed) {
            ++stuckCount;
            co_return;
        }
        ++claimCount;
        Report(Format("claim slot={0} kind={1} coins={2} track={3}/{4}", slot, quest.id,
                      Currency::Instance().Coins() - before, reward->currentProgress, reward->maxProgress));
        if (reward->IsClaimable()) co_await AwaitReward();
    }

    /// Waits until a reward has been claimed. If the reward is a kit, also dismisses the dialog that presents it.
    Routine AwaitReward() {
        const DailyQuestsConfirmWindow& window = Screen()->GetConfirmWindow();
        co_await Until([&] { return window.IsUp() || !Screen()->BlocksInput(); });
        const bool isShown = window.IsUp();
        if (isShown) {
            constexpr double kReadTime = 1;
            co_await RealSeconds(kReadTime);
            co_await navigator->Touches().Tap("Won/Continue");
        }
        co_await navigator->WaitUntilScreenReady();
        stuckCount += !claimedReward || window.IsUp();
        if (!claimedReward) co_return;
        ++rewardCount;
        hasKit = CosmeticsProgress::Instance().IsPurchased(claimedReward->reward.kitId);
        Report(Format("reward item={0} coins={1} kit={2} shows={3}", claimedReward->reward.id, claimedReward->coins,
                      claimedReward->reward.kitId, isShown ? "popup" : "-"));
    }

    static DailyQuestsUI* Screen() { return MainMenu::Instance()->FindScreen<DailyQuestsUI>("quests"); }

    MenuNavigator* navigator = nullptr;
    std::optional<ClaimedReward> claimedReward;
    int claimCount = 0, rewardCount = 0, stuckCount = 0;
    bool hasKit = false;
};

class QuestStop final : public TourStop {
public:
    QuestStop() { name = "quests"; }
    bool IsDone() const override { return questWalk.HasKit(); }
    Routine TakeStep(TourNavigator& navigator) override {
        questWalk.ResetErrors();
        return questWalk.PlayDay(navigator);
    }

private:
    QuestWalk questWalk;
};

const Registration<TourStop, QuestStop> kQuestStop;
const Registration<MenuScenario, QuestWalk> kQuestWalk;

}  // namespace

}  // namespace Corvane::KeldarFootball
