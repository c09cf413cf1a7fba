#pragma once

#include "game/menu/app/MenuScreen.h"
#include "game/menu/quests/DailyQuest.h"
#include "game/menu/quests/DailyQuestReward.h"
#include "game/menu/quests/DailyQuestsConfirmWindow.h"

namespace Corvane::KeldarFootball {

/// The daily quests screen, with today's three quests, a countdown to the next ones, and a row of rewards for
/// completing many quests.
class DailyQuestsUI final : public MenuScreen {
public:
    static void Describe(Type<DailyQuestsUI>& type);

    DailyQuest& GetQuest(int difficulty) const { return *dailyQuests[size_t(difficulty)]; }
    DailyQuestsConfirmWindow& GetConfirmWindow() const { return *confirmWindow; }

    void SetupMode() override;
    void Show() override;
    void Hide() override;
    void UpdateTexts() override;
    void Update() override;
    bool BlocksInput() const override { return bool(activeSequence); }

private:
    void SetupQuests();
    void OnClaimClicked(int difficulty);
    /// Claims the reward for the quest of this difficulty, and advances the reward track.
    void ClaimQuest(int difficulty);
    /// Claims the requested quests one after the other. Whenever that completes a reward of the track, the reward is
    /// paid before the next quest is claimed.
    Routine ProcessClaims();
    /// Claims all completed quests, then replaces all quests with new ones. Called after midnight.
    Routine StartNewDay();
    Routine RewardCompleted();
    Routine WaitForQuestAnimations();
    void UpdateTimerText();
    void UpdatePositions();

    std::vector<Ref<DailyQuest>> dailyQuests;  ///< by difficulty
    Ref<Text> timerText;
    Ref<ScrollView> rewardsScrollRect;
    Ref<StackLayout> rewardsLayoutGroup;
    Asset<Template> rewardPrefab, arrowPrefab;
    Ref<DailyQuestsConfirmWindow> confirmWindow;

    std::vector<Ref<DailyQuestReward>> dailyQuestRewards;  ///< in the order of the track
    std::vector<Ref<DailyQuestArrows>> arrows;             ///< each follows the reward at the same index
    /// The object that the reward track scrolls to while a reward is paid, or nullptr. The last reward is paid without
    /// scrolling.
    Ref<Object> scrollTarget;
    Ref<RunningRoutine> activeSequence;
    std::vector<int> requestedClaims;  ///< the difficulties of quests that the player has tapped, but not claimed yet
    int64_t displayedSecondsLeft = -1;
};

}  // namespace Corvane::KeldarFootball
