#pragma once

#include "engine/ui/Widgets.h"
#include "game/modes/daily/AchievementProgress.h"

namespace Corvane::KeldarFootball {

/// A row in the list of achievements. Shows the next stage of an achievement, with its goal and reward. After the
/// player has claimed the reward, the row advances to the following stage.
class Achievement : public Component {
public:
    static void Describe(Type<Achievement>& type);

    /// Sets the achievement to show. Can be called repeatedly, because rows are reused.
    void Init(const AchievementDefinition& newDefinition);
    void UpdateAchievement();
    void ClaimAchievement();
    /// Pulses the text of the claim button twice, if the button is visible.
    void PulseButton();
    const AchievementDefinition& Definition() const { return *definition; }
    bool IsChangingStage() const { return isChangingStage; }
    Event<> Claimed;  ///< raised when the next stage is shown

private:
    /// Shows the progress within the current stage. During the animation after a claim, `animationProgress` moves the
    /// bar from full (0) to its actual value (1).
    void ShowProgress(float animationProgress);
    Routine ShowNextStage();
    Routine PulseButtonText();

    const AchievementDefinition* definition = nullptr;
    bool isChangingStage = false;
    Ref<Panel> bg, progressFill;
    Ref<Image> icon;
    Ref<Text> description, currentStageText, progressText, rewardText;
    Ref<Object> content, progressSlider, rewardObj, button, buttonText, doneMark;
};

}  // namespace Corvane::KeldarFootball
