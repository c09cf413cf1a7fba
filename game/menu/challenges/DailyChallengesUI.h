#pragma once

#include "game/menu/app/GameMode.h"
#include "game/menu/challenges/DailyChallengeInfo.h"
#include "game/menu/challenges/DailyChallengeLadder.h"
#include "game/menu/challenges/DailyChallengeMap.h"
#include "game/menu/challenges/DivisionUp.h"
#include "game/menu/challenges/DoubleRewardsBadge.h"
#include "game/menu/pieces/LayerStack.h"

namespace Corvane::KeldarFootball {

/// The daily challenges screen, with a map of levels and a leaderboard. A cycle of challenges lasts a day. At its end,
/// this screen awards the trophy, if it was won, and starts a new cycle with other levels.
class DailyChallengesUI : public GameMode {
public:
    static void Describe(Type<DailyChallengesUI>& type);

    /// Shows the saved progress. After a win, the next node looks locked until its unlock animation plays.
    void Setup(DailyChallengeProgress& newProgress);

    const DailyChallengeMap& LevelMap() const { return *levelMap; }
    const DivisionUp& DivisionUpWindow() const { return *divisionUp; }
    const DailyChallengeBaseNode* SelectedNode() const { return selectedNode; }

    void EnterNameUpdate(const std::string& typedName);
    void EnterNameSubmit();
    void NodeClicked(DailyChallengeBaseNode& node);
    void BgClicked();
    /// Starts the selected level, or claims the trophy if it is selected.
    void PlayClicked();
    /// Ends the current cycle of challenges and starts the next one. This costs coins if the day isn't over yet.
    void FinishCycle();
    void ChooseKitClicked();

    void SetupMode() override;
    void UpdateTexts() override;
    void Show() override;
    void Hide() override;
    void Update() override;
    bool BlocksInput() const override { return levelMap->IsUnlocking() || levelMap->HasPendingUnlock(); }
    bool IsAnimating() const override;
    bool CloseTopLayer() override;
    void BackFromRewardScreen() override;

private:
    enum Page { NameEntry, Challenges };
    enum SidePanel { Ladder, Details };

    void UpdateAll();
    void UpdateTimer();
    void UpdateLadderPoints();
    void ShowNextCyclePreview() const;
    void ShowDetails(const DailyChallengeBaseNode& node) const;
    void ToggleSelection(DailyChallengeBaseNode& node);
    void SelectNode(DailyChallengeBaseNode* node);
    void PlayLevel(const DailyChallengeCycleItem& item);
    void ClaimTrophy();
    Routine EndCycle(DailyChallengeProgress::CycleOutcome end);

    Ref<LayerStack> pages, sidePanels;
    Ref<TextField> playerNameInput;
    Ref<Button> playerNameSubmitButton;
    Ref<DailyChallengeMap> levelMap;
    Ref<DailyChallengeLadder> ladder;
    Ref<DailyChallengeInfo> levelInfo;
    Ref<Text> timerText, timerInfoText;
    Ref<DoubleRewardsBadge> doubleRewards;
    Ref<Object> rewardsObj;  ///< a preview of the next cycle
    Ref<Text> rewardsText;
    Ref<Object> rewardsDouble;   ///< shown if the next cycle has double points
    Ref<Image> rewardsDivision;  ///< shown if the next cycle is in a higher division
    Ref<Object> finishCycleButton, kitButton;
    Ref<DivisionUp> divisionUp;

    DailyChallengeProgress* progress = nullptr;
    Ref<DailyChallengeBaseNode> selectedNode;
    int64_t shownSeconds = -1;
    int pointsNotYetShown = 0;  ///< points that the leaderboard doesn't show yet
    bool isCycleEnding = false, isWaitingForReward = false;
};

}  // namespace Corvane::KeldarFootball
