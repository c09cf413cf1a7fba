#pragma once

#include "game/foundation/windows/GameWindow.h"
#include "game/menu/pieces/StandingsTable.h"

namespace Corvane::KeldarFootball {

/// Base class for the career's dialogs. Their buttons call `"RealCareerPopupUI.Close(1)"`, where 1 is the chosen
/// option.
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

/// Shows how many coins matches earn in the next season. If the club has changed leagues, also shows the rewards of the
/// old league. Also shows the coins that were just claimed for completed objectives.
class RealCareerRewardsUI final : public RealCareerPopupUI {
public:
    static void Describe(Type<RealCareerRewardsUI>& type);
    void SetRewards(int oldLeague, int newLeague, int coins);

private:
    Ref<Object> oldPanel, newPanel, arrow, claimedCoinsPanel;
};

}  // namespace Corvane::KeldarFootball
