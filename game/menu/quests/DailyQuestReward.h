#pragma once

#include "engine/animation/Animator.h"
#include "engine/ui/Widgets.h"
#include "game/catalogue/modes/ShopDatabase.h"
#include "game/modes/daily/DailyQuestsProgress.h"

namespace Corvane::KeldarFootball {

/// A reward on the reward track of the daily quests. The current reward is wider than the others and shows its
/// progress.
class DailyQuestReward final : public Component {
public:
    static void Describe(Type<DailyQuestReward>& type);

    void Init(int rewardId) { id = rewardId; }
    void UpdateProgress();
    /// Animates the reward to its full width when it becomes the current one.
    Routine Expand();
    /// Marks the reward as claimed, and animates it to its narrow width.
    Routine Collapse();
    /// Unloads the kit's picture until the reward is shown again.
    void UnloadSprite() { kitPicture->SetSprite(Asset<Picture>()); }

    int Id() const { return id; }
    /// The kit that the reward contains, or nullptr if it contains coins.
    const CosmeticDefinition* CosmeticDef() const;

    void OnCreate() override { checkMarkAnimator = checkMark->Get<Animator>(); }
    void Update() override;

private:
    const DailyQuestRewardProgressItem& RewardProgress() const {
        return *DailyQuestsProgress::Instance().Rewards().Find(id);
    }
    bool IsActive() const { return DailyQuestsProgress::Instance().ActiveReward() == &RewardProgress(); }
    void UpdatePicture(bool isFuture);
    /// The progress towards the reward, 0 to 1.
    float ProgressFraction() const;
    void SetExpansion(float fraction);
    Routine AnimateExpansion(float from, float to);

    int id = 0;
    Ref<Panel> background, progressFill;
    Ref<Image> coin, kitPicture;  ///< only one of these is visible
    Ref<Text> coinsText, progressText;
    Ref<Group> progress;  ///< shows the number of quests needed
    Ref<Object> checkMark;
    Ref<Animator> checkMarkAnimator;
};

/// The arrows between two rewards.
class DailyQuestArrows final : public Component {
public:
    static void Describe(Type<DailyQuestArrows>& type);
    void SetState(bool isComplete);
    /// Highlights the arrows one after the other.
    Routine AnimateArrows();

private:
    std::vector<Ref<Image>> arrows;
    Color activeColor, inactiveColor;
};

}  // namespace Corvane::KeldarFootball
