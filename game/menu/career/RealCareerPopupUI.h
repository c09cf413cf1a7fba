#pragma once

#include "game/foundation/windows/GameWindow.h"
#include "game/menu/pieces/StandingsTable.h"

namespace Corvane::KeldarFootball {

/// Base class for the career's dialogs. In the template, each button closes the dialog with its own option, for example
/// `"RealCareerPopupUI.Close(1)"`.
class RealCareerPopupUI : public GameWindow {
public:
    static void Describe(Type<RealCareerPopupUI>& type);
    void Show() override;
    /// Starts the closing animation. `Closed` is raised with the chosen option once the dialog is hidden.
    void Close(int option);
    void HideFinished();
    bool IsUp() const { return isUp; }
    Event<int> Closed;

private:
    Ref<Animator> animator;
    bool isUp = false;
    int option = 0;
};

/// Shows the result of a season: the club's final position, its next league, and the table.
class RealCareerSeasonEndedUI final : public RealCareerPopupUI {
public:
    static void Describe(Type<RealCareerSeasonEndedUI>& type);
    enum Option { kMain, kNextSeason, kStatistics };
    void ShowSeasonResult();

private:
    Ref<Text> position, description;
    Ref<StandingsTable> table;
    Ref<Object> confetti;  ///< shown after winning the league or being promoted
    Ref<Image> trophy;     ///< shown after winning the highest league
};

/// Shows how many coins the player earns for matches and objectives in the new season. After a promotion or relegation,
/// also shows the old league's amounts for comparison.
class RealCareerRewardsUI final : public RealCareerPopupUI {
public:
    static void Describe(Type<RealCareerRewardsUI>& type);
    void SetRewards(int oldLeague, int newLeague, int coins);

private:
    Ref<Object> oldPanel, newPanel, arrow, claimedCoinsPanel;
};

}  // namespace Corvane::KeldarFootball
