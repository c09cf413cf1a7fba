#pragma once

#include "game/foundation/basics/GameTypes.h"
#include "game/menu/app/GameMode.h"
#include "game/menu/app/MenuEntry.h"

// Interfaces of the windows that the menu itself opens. Each window is created from the template "menu/NAME". If that
// template doesn't exist, announcements are skipped; for other windows, an error is shown.

namespace Corvane::KeldarFootball {

/// "reward": shows a trophy that was won. The menu shows the window, calls TriggerShow, and waits until the window
/// hides itself. If there is no trophy, the window hides immediately.
class TrophyPresenter : public MenuScreen {
public:
    bool BlocksInput() const override { return true; }
    virtual void TriggerShow(int trophyId) = 0;
};

/// "level-up": shows a new experience level and its reward. Shown in the same way as a TrophyPresenter.
class LevelPresenter : public MenuScreen {
public:
    bool BlocksInput() const override { return true; }
    virtual void Setup(int oldLevel, int newLevel) = 0;
};

/// "finished": announces that a competition has ended or restarts with other teams, or that the player has qualified.
/// The mode provides the texts in FillFinishedTexts. Shown in the same way as a TrophyPresenter.
class ResultPresenter : public MenuScreen {
public:
    bool BlocksInput() const override { return true; }
    virtual void OpenWindow(int type, bool isRestart) = 0;
};

/// The match that is about to be played. All modes show their preview in the window "quick-match".
struct MatchPreview {
    GameType type = GameType::Unknown;
    int homeTeamId = 0, awayTeamId = 0;
    TeamChoice playerKit = {};  ///< the player's kit; copied from the mode by the menu
    std::string title = {};
    int stadiumId = 1;  ///< 1 or 2
    int playCost = 0;   ///< in energy; 0 in all current modes
    bool operator==(const MatchPreview&) const = default;
};
class MatchPreviewer : public GameMode {
public:
    /// Sets up a friendly match, for which the player chooses both teams. Called before the window is shown. When the
    /// player returns from the shop, the current teams are kept.
    virtual void SetupQuickMatch() = 0;
    virtual void SetupMatchPreview(const MatchPreview& preview) = 0;
    /// Selects a kit that the player has just bought in the shop.
    virtual void SelectKit(int kitId) = 0;
    virtual bool IsPreview() const = 0;
};

/// "team-selection": the team selection, and the overview of a running season or tournament.
class TeamChooser : public MenuScreen {
public:
    /// Reports the player's choice through MenuMode::OnTeamChosen or OnTeamSelectionCancelled.
    virtual void SetupTeamSelect(MenuMode& mode) = 0;
    virtual void SetupModeInfo(MenuMode& mode) = 0;
};

/// "shop". Its Back button calls MainMenu::ShopBackClicked.
class ShopWindow : public MenuScreen {
public:
    /// `tab`: 0 energy, 1 coins, 2 kits. ShopUI ignores it and always shows the kits. `isAlreadyOpen`: the shop is
    /// already open, so it only scrolls.
    virtual void OpenShop(int tab, bool isAlreadyOpen) = 0;
};

/// "kit-chooser": opens on top of a mode's window. Calls MenuMode::SetKit when it closes.
class KitChooser : public MenuScreen {
public:
    virtual void Setup(MenuMode& mode) = 0;
    void BackClicked() override { Hide(); }
};

}  // namespace Corvane::KeldarFootball
