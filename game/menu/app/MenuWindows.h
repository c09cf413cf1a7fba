#pragma once

#include "game/foundation/basics/GameTypes.h"
#include "game/menu/app/GameMode.h"
#include "game/menu/app/MenuEntry.h"

// Interfaces of the windows that the menu itself opens. Each window is created from the template "menu/NAME". If that
// template doesn't exist, announcements are skipped; for other windows, an error is shown.

namespace Corvane::KeldarFootball {

/// Interface of the "reward" window, which presents a newly won trophy and then hides itself.
class TrophyPresenter : public MenuScreen {
public:
    bool BlocksInput() const override { return true; }
    virtual void TriggerShow(int trophyId) = 0;
};

/// Interface of the "level-up" window, which presents a new experience level and its reward, and then hides itself.
class LevelPresenter : public MenuScreen {
public:
    bool BlocksInput() const override { return true; }
    virtual void Setup(int oldLevel, int newLevel) = 0;
};

/// Interface of the "finished" window, which announces that a competition has ended or restarted, or that the player
/// has qualified for a cup's matches. Gets its texts from MenuMode::GetResultTexts.
class ResultPresenter : public MenuScreen {
public:
    bool BlocksInput() const override { return true; }
    virtual void OpenWindow(int type, bool isRestart) = 0;
};

/// The match that is about to be played, as shown in the match preview.
struct MatchPreview {
    GameType gameType = GameType::Unknown;
    int homeTeamId = 0, awayTeamId = 0;
    TeamChoice playerKit = {};  ///< the player's kit; copied from the mode by the menu
    std::string title = {};
    int stadiumId = 1;  ///< 1 or 2
    int playCost = 0;   ///< in energy; 0 in all current modes
    bool operator==(const MatchPreview&) const = default;
};
class MatchPreviewer : public GameMode {
public:
    /// Sets up a friendly match between two teams chosen by the player. Call this before showing the window. If the
    /// player returns from the shop, the current teams are kept.
    virtual void SetupQuickMatch() = 0;
    virtual void SetupMatchPreview(const MatchPreview& preview) = 0;
    /// Selects a kit that the player has just bought in the shop.
    virtual void SelectKit(int kitId) = 0;
    virtual bool IsPreview() const = 0;
};

/// The "team-selection" window. Lets the player choose a team, and shows the overview of a running season or
/// tournament.
class TeamChooser : public MenuScreen {
public:
    /// Lets the player choose a team for `mode`. Reports the choice through MenuMode::OnTeamChosen or
    /// OnTeamSelectionCancelled.
    virtual void SetupTeamSelect(MenuMode& mode) = 0;
    virtual void SetupModeInfo(MenuMode& mode) = 0;
};

/// The "shop" window. Its Back button calls MainMenu::ShopBackClicked.
class ShopWindow : public MenuScreen {
public:
    /// Opens the shop at the given tab: 0 for energy, 1 for coins, 2 for kits. `isAlreadyOpen` is true if the shop is
    /// already the current screen.
    virtual void OpenShop(int tab, bool isAlreadyOpen) = 0;
};

/// The "kit-chooser" window, which opens on top of a mode's window. Calls MenuMode::SetKit when it closes.
class KitChooser : public MenuScreen {
public:
    virtual void Setup(MenuMode& mode) = 0;
    void BackClicked() override { Hide(); }
};

}  // namespace Corvane::KeldarFootball
