#pragma once

#include "engine/animation/Animator.h"
#include "engine/ui/Widgets.h"
#include "game/modes/daily/DailyQuestsProgress.h"

namespace Corvane::KeldarFootball {

/// A quest's card, with its description, progress and reward. A mark replaces progress and reward once it is claimed.
class DailyQuest final : public Component {
public:
    static void Describe(Type<DailyQuest>& type);
    /// The description of a quest, with its numbers and names in green.
    static std::string DescriptionOf(const DailyQuestProgressItem& quest);
    /// Such as "3 / 8", or "1.2km / 3km" for a distance.
    static std::string ProgressOf(const DailyQuestProgressItem& quest);

    void Init(int questDifficulty) { difficulty = questDifficulty; }
    /// Shows the current state of the quest. Hides the card if there is no quest.
    void UpdateQuest();
    /// Plays the animation of a quest that was just claimed.
    void ShowClaimed();
    /// Replaces the old quest with a new one, with an animation.
    Routine ReplaceQuest();
    bool IsAnimating() const { return isAnimating; }
    Event<int> Claimed;  ///< raised with the difficulty when its button is tapped

    void OnCreate() override { doneMark = done->Get<Animator>(); }

private:
    void ClaimDailyQuest() { Claimed.Raise(difficulty); }
    Routine SwapForMark();

    Ref<Image> icon;
    Ref<Text> title, description, progressText;
    std::vector<Ref<Text>> rewardTexts;  ///< on plate and button
    Ref<Panel> progressFill;
    Ref<Button> claimButton;
    Ref<Object> plate;  ///< shows the reward while there is no button
    Ref<Object> open;   ///< contains the bar and the button
    Ref<Object> done;
    Ref<Animator> doneMark;
    int difficulty = 0;
    bool isAnimating = false;
};

}  // namespace Corvane::KeldarFootball
