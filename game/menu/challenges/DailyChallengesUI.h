#pragma once

#include "game/menu/app/GameMode.h"
#include "game/menu/challenges/DailyChallengeInfo.h"
#include "game/menu/challenges/DailyChallengeLadder.h"
#include "game/menu/challenges/DailyChallengeRoad.h"
#include "game/menu/challenges/DivisionUp.h"
#include "game/menu/challenges/DoublePoints.h"
#include "game/menu/pieces/LayerStack.h"

namespace Corvane::KeldarFootball {

/// The daily challenges. The player first enters a name for the ladder, then sees the road beside the ladder. A cycle
/// ends here: the trophy is awarded, the next cycle is announced, and then the change is saved.
class DailyChallengesUI : public GameMode {
public:
    static void Describe(Type<DailyChallengesUI>& type);

    /// After a win, the next node stays locked until its animation.
    void Setup(DailyChallengeProgress& store);

    const DailyChallengeRoad& Road() const { return *road; }
    const DivisionUp& EndScreen() const { return *divisionUp; }
    const DailyChallengeBaseNode* Selected() const { return selected; }

    void EnterNameUpdate(const std::string& typed);
    void EnterNameSubmit();
    void NodeClicked(DailyChallengeBaseNode& node);
    void BgClicked();
    /// Plays the selected level, or claims the trophy.
    void PlayClicked();
    /// Starts the next cycle early, in exchange for coins.
    void FinishCycle();
    void ChooseKitClicked();

    void SetupMode() override;
    void UpdateTexts() override;
    void Show() override;
    void Hide() override;
    void Update() override;
    bool BlocksInput() const override { return road->IsGrowing() || road->HasPendingUnlock(); }
    bool IsAnimating() const override;
    bool CloseLayer() override;
    void BackFromRewardScreen() override;

private:
    enum Page { NameEntry, Today };
    enum Side { Ladder, Details };

    void ShowAll();
    void ShowTime();
    void CountPoints();
    void ShowOutlook() const;
    void ShowDetails(const DailyChallengeBaseNode& node) const;
    void Toggle(DailyChallengeBaseNode& node);
    void Select(DailyChallengeBaseNode* node);
    void PlayLevel(const DailyChallengeCycleItem& item);
    void Claim();
    Routine EndCycle(DailyChallengeProgress::CycleEnd end);

    Ref<LayerStack> pages, sides;
    Ref<TextField> playerNameInput;
    Ref<Button> playerNameSubmitButton;
    Ref<DailyChallengeRoad> road;
    Ref<DailyChallengeLadder> ladder;
    Ref<DailyChallengeInfo> levelInfo;
    Ref<Text> timerText, timerInfoText;
    Ref<DoublePoints> doubleRewards;
    Ref<Object> rewardsObj;  ///< announces what the next cycle brings
    Ref<Text> rewardsText;
    Ref<Object> rewardsDouble;   ///< shown if the next cycle has double points
    Ref<Image> rewardsDivision;  ///< shown if the next cycle is in a higher division
    Ref<Object> finishCycleButton, kitButton;
    Ref<DivisionUp> divisionUp;

    DailyChallengeProgress* progress = nullptr;
    Ref<DailyChallengeBaseNode> selected;
    int64_t shownSeconds = -1;
    int pointsToCome = 0;  ///< points that the ladder doesn't include yet
    bool cycleIsEnding = false, waitsForReward = false;
};

}  // namespace Corvane::KeldarFootball
