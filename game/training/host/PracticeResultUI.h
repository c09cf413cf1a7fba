#pragma once

#include "game/foundation/widgets/RenderedImages.h"
#include "game/foundation/windows/GameWindow.h"
#include "game/training/host/CareerModeInfoRank.h"
#include "game/training/host/ChallengeBar.h"
#include "game/training/host/LevelMode.h"

namespace Corvane::KeldarFootball {

/// A panel on the pause screen that shows the requirement for each star of a challenge.
class PratciseResultRequirements : public Component {
public:
    static void Describe(Type<PratciseResultRequirements>& type);
    /// Shows the requirement and the reward of each rank. `star` is the icon for rewards in stars; leave it unset if
    /// the rewards are points. `doubleRewards` doubles the displayed points.
    void SetRanks(const BaseChallengeDefinition& level, const Asset<Picture>& star, bool doubleRewards);

private:
    std::vector<Ref<CareerModeInfoRank>> ranks;
    std::vector<Ref<Object>> stars;  ///< one group per rank
};

struct PracticeResultText {
    static void Describe(Type<PracticeResultText>& type);
    Ref<Object> line;
    Ref<Text> label, value;
};

/// The screen at the end of a level or during a pause, with stats, stars, coins and buttons.
class PracticeResultUI : public GameWindow {
public:
    static void Describe(Type<PracticeResultUI>& type);

    /// Displays the result of the level, or its current state during a pause.
    void SetValues(const LevelOutcome& outcome);
    /// Opens the screen, without the opening animation if `instantly` is true.
    void Open(bool instantly);
    bool IsPauseMenu() const { return isPauseMenu; }
    /// Closes the screen. After the closing animation, quits the level if `shouldQuit` is true, otherwise restarts it.
    void Close(bool shouldQuit);

    // ---- For LevelMode::FillResultScreen. Texts are passed as text keys. ----

    /// The images of the footballers who celebrate after a win.
    RenderedImages& WinnerImages() const { return *celebration->Get<RenderedImages>(); }
    /// Sets the headline of the result screen. During a pause, the pause title is shown instead.
    void SetHeader(std::string_view textKey);
    /// Adds a row with a label and a value to the stats. Does nothing if all rows are in use.
    void AddRow(std::string_view labelKey, std::string_view value);
    /// Shows the level's reward in coins. If `isClaimed` is true, marks it as already received.
    void SetCoins(int amount, bool isClaimed);
    void ShowRequirements(const BaseChallengeDefinition& level, const Asset<Picture>& star, bool doubleRewards);

    // Called by the buttons and the animation.
    void LeftClicked();
    void RightClicked();
    void SkipClicked();
    void ToggleSounds();
    void XpBarAnimEvent();
    void ResultEventOut();

    void Hide() override;

private:
    void ClearContent();
    void AddRows(const LevelOutcome& outcome);
    void AddChallengeRows(const BaseChallengeDefinition& level, const LevelOutcome& outcome);
    void ShowChallengeBar(const BaseChallengeDefinition& level, const LevelOutcome& outcome);
    void ShowOutcome(bool canSkip);
    void ArrangeButtons(const LevelOutcome& outcome, bool canSkip);
    void UpdateSoundLabel();
    void Celebrate();

    Ref<Animator> animator;
    Ref<Group> controls;  ///< contains all buttons
    Ref<Object> window;   ///< resized to fit its content
    Ref<StackLayout> lines;
    Ref<Text> header, title;
    Ref<Image> headerIcon;
    Asset<Picture> pauseIcon, resultIcon;
    std::vector<PracticeResultText> resultTexts;
    size_t usedRowCount = 0;

    Ref<Panel> outcomePanel;
    Ref<Text> outcomeText, skipInfo;
    Ref<Image> outcomeIcon;
    Asset<Picture> successSprite, failedSprite;
    Ref<Object> sounds;
    Ref<Text> soundsValue;

    Ref<Object> scaledPanel;  ///< scales the whole panel
    Ref<Object> celebration;  ///< celebrating footballers, only after a win
    Ref<Object> confetti;     ///< only after a win

    Ref<Object> leftSlot, skipSlot, rightSlot;  ///< slots in a row, each with its button
    Ref<Text> rightText;

    Ref<Object> coins;
    Ref<Text> coinsText;
    Ref<Object> coinsClaimed;
    Ref<PratciseResultRequirements> requirements;
    Ref<ChallengeBar> challengeBar;

    bool isPauseMenu = false, isWon = false;
    bool isQuitting = false;    ///< once the screen has closed, quits the level instead of restarting it
    bool isBarPending = false;  ///< the bar starts to fill once the screen has opened
};

}  // namespace Corvane::KeldarFootball
