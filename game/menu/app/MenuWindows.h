#pragma once

#include "game/foundation/basics/GameTypes.h"
#include "game/menu/app/GameMode.h"
#include "game/menu/app/MenuEntry.h"

// Interfaces of the windows that the menu opens itself, each from the template "menu/NAME". Windows whose template
// doesn't exist are skipped.

namespace Corvane::KeldarFootball {

/// "reward": shows a trophy that was won. The menu shows it, calls TriggerShow, and continues when it is hidden. It
/// hides itself after its closing animation, or immediately if there is nothing to show.
class TrophyPresenter : public MenuScreen {
public:
    bool BlocksInput() const override { return true; }
    virtual void TriggerShow(int trophyId) = 0;
};

/// "level-up": shows a new experience level and its reward. The menu waits for it in the same way.
class LevelPresenter : public MenuScreen {
public:
    bool BlocksInput() const override { return true; }
    virtual void Setup(int oldLevel, int newLevel) = 0;
};

/// "finished": shows that a competition has ended, or restarts with other teams. Its texts come from
/// FindModeOf(type)->Finished(texts). The menu waits for it in the same way.
class FinishPresenter : public MenuScreen {
public:
    bool BlocksInput() const override { return true; }
    virtual void OpenWindow(int type, bool eventUpdate) = 0;
};

/// A match that is about to be played. "quick-match" shows the preview for all modes.
struct MatchPreview {
    GameType type = GameType::Unknown;
    int homeId = 0, awayId = 0;
    TeamChoice kit = {};  ///< the player's, home or away; the menu copies it from the mode
    std::string title = {};
    int stadiumId = 1;  ///< 1 or 2
    int playCost = 0;   ///< in energy
    bool operator==(const MatchPreview&) const = default;
};
class MatchPreviewer : public GameMode {
public:
    /// Sets up a friendly, for which the player chooses both teams. Called before the window is shown. After a visit to
    /// the shop, this and the preview are restored.
    virtual void SetupQuickMatch() = 0;
    virtual void SetupMatchPreview(const MatchPreview& preview) = 0;
    /// DirtyAreas to a kit that was bought in the meantime.
    virtual void WearKit(int kitId) = 0;
    virtual bool IsPreview() const = 0;
};

/// "team-selection": the team selection, or the overview of a running season or tournament.
class TeamChooser : public MenuScreen {
public:
    /// Reports the choice through MenuMode::TakeTeam or OnTeamSelectionCancelled.
    virtual void SetupTeamSelect(MenuMode& mode) = 0;
    virtual void SetupModeInfo(MenuMode& mode) = 0;
};

/// "shop". Its Back button calls MainMenu::ShopBackClicked.
class ShopFront : public MenuScreen {
public:
    /// Tabs: 0 energy, 1 coins, 2 kits. `inShop`: already open, so it scrolls to the tab.
    virtual void OpenShop(int tab, bool inShop) = 0;
};

/// "kit-chooser": opens on top of a mode's window. Calls MenuMode::WearKit when it closes.
class KitChooser : public MenuScreen {
public:
    virtual void Setup(MenuMode& mode) = 0;
    void BackClicked() override { Hide(); }
};

}  // namespace Corvane::KeldarFootball
