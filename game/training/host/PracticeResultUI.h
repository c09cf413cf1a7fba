#pragma once

#include "game/foundation/windows/Bublinka.h"
#include "game/foundation/windows/GameWindow.h"
#include "game/training/host/LevelMode.h"

namespace Corvane::KeldarFootball {

/// How near the next star is. Challenges bring it.
class ChallengeBar {
public:
    virtual ~ChallengeBar() = default;
    virtual void Setup(const LevelOutcome& outcome, int value) = 0;
    virtual void Show(bool on) = 0;
    /// It fills.
    virtual void StartLerp() = 0;
};

/// What a challenge asks for each star, while it is paused.
class PratciseResultRequirements : public Component {
public:
    static void Describe(Type<PratciseResultRequirements>& type);
    /// `showsPoints`: what a rank brings; else its stars.
    void SetRanks(const BaseChallengeDefinition& level, bool showsPoints, bool doubleRewards);

private:
    struct Rank {
        static void Describe(Type<Rank>& type);
        Ref<Object> row, points, stars;
        Ref<Text> reward, label;
    };
    std::vector<Rank> ranks;
};

/// A level is over, or paused: what it came to, and where to go from here.
class PracticeResultUI : public GameWindow {
public:
    static void Describe(Type<PracticeResultUI>& type);

    /// Fills it for a pause or for the end, and makes its buttons work again.
    void SetValues(const LevelOutcome& outcome);
    /// Slides in; a pause is there at once.
    void ShowAnimated(bool instantly);
    void HideInstantly();
    /// Ends in the host's QuitClicked or RestartClicked.
    void Leave(bool quits);

    // ---- For modes: LevelMode::FillResult ----

    void SetHeader(std::string_view text);
    void AddRow(std::string_view label, std::string_view value);
    /// Coins that a level brings; `claimed`: it has brought them already.
    void SetCoins(int coins, bool claimed);
    /// Sets the bar to what was reached, if there is one.
    void ShowBar(const LevelOutcome& outcome, int value);
    void ShowRequirements(const BaseChallengeDefinition& level, bool showsPoints, bool doubleRewards);

    // From its buttons and its animation.
    void LeftClicked();
    void RightClicked();
    void SkipClicked();
    void ToggleSounds();
    void XpBarAnimEvent();
    void ResultEventOut();

    void Hide() override;
    void Update() override;
};

}  // namespace Corvane::KeldarFootball
