#pragma once

#include "game/foundation/basics/GameTypes.h"
#include "game/menu/app/GameMode.h"
#include "game/menu/app/MenuEntry.h"

// What the menu asks of windows that it opens itself, each from the template "menu/NAME". What has no template yet is
// gone on without.

namespace Corvane::KeldarFootball {

/// "reward": a trophy that was won. The menu loads it, shows it, calls this, and goes on as soon as it is hidden: it
/// hides itself at the end of its closing animation, or at once when it has nothing to show.
class TrophyPresenter : public MenuScreen {
public:
    bool BlocksInput() const override { return true; }
    virtual void TriggerShow(int trophyId) = 0;
};

/// "level-up": a new level of experience, and what it brings. It is waited for in the same way.
class LevelPresenter : public MenuScreen {
public:
    bool BlocksInput() const override { return true; }
    virtual void Setup(int oldLevel, int newLevel) = 0;
};

/// "finished": a competition has ended, or begins anew with other teams. Its texts come from the mode:
/// FindModeOf(type)->Finished(texts). It is waited for in the same way.
class FinishPresenter : public MenuScreen {
public:
    bool BlocksInput() const override { return true; }
    virtual void OpenWindow(int type, bool eventUpdate) = 0;
};

/// The match before it is played: "quick-match" shows it for all modes.
struct MatchPreview {
    GameType type = GameType::Unknown;
    int homeId = 0, awayId = 0;
    TeamChoice kit = {};  ///< the player's, on whichever side he is; the menu fills it in from the mode
    std::string title = {};
    int stadiumId = 1;  ///< 1 or 2
    int playCost = 0;   ///< energy
    bool operator==(const MatchPreview&) const = default;
};
class MatchPreviewer : public GameMode {
public:
    /// A free match: the player chooses both teams. The menu shows the window afterwards. Whoever comes back from the
    /// shop finds all as he left it, here and in the preview.
    virtual void SetupQuickMatch() = 0;
    virtual void SetupMatchPreview(const MatchPreview& preview) = 0;
    /// Puts on a kit that was bought meanwhile.
    virtual void WearKit(int kitId) = 0;
    virtual bool IsPreview() const = 0;
};

/// "team-selection": the choice of a team, or the overview of a season or tournament that runs.
class TeamChooser : public MenuScreen {
public:
    /// Tells the mode by MenuMode::TakeTeam or LeaveTeams.
    virtual void SetupTeamSelect(MenuMode& mode) = 0;
    virtual void SetupModeInfo(MenuMode& mode) = 0;
};

/// "shop". Its Back is MainMenu::ShopBackClicked.
class ShopFront : public MenuScreen {
public:
    /// Tab 0 energy, 1 coins, 2 kits. `inShop`: it was open already, and scrolls there.
    virtual void OpenShop(int tab, bool inShop) = 0;
};

/// "kit-chooser": lies over a mode's window. When it goes it calls MenuMode::WearKit.
class KitChooser : public MenuScreen {
public:
    virtual void Setup(MenuMode& mode) = 0;
    void BackClicked() override { Hide(); }
};

}  // namespace Corvane::KeldarFootball
