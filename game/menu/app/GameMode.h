#pragma once

#include "game/menu/app/MenuContext.h"
#include "game/menu/app/MenuScreen.h"

namespace Corvane::KeldarFootball {

/// The main window of a game mode, such as a map, league table or bracket. Only one mode's window is loaded at a time,
/// except for the quick match, which stays loaded.
class GameMode : public MenuScreen {
public:
    static void Describe(Type<GameMode>& type);
    /// Opens the overview of the running competition, if the mode has one. Otherwise, goes back.
    void BackClicked() override;

    /// While true, automatic animations, such as unlocking a node, have to wait. The menu clears this flag when it
    /// shows the window, which happens only after any reward, notice or loading indicator.
    bool blockAnimation = true;

    /// Hide the window when the match preview opens, and show it again afterwards. By default, these call Hide and
    /// Show.
    virtual void HideWithoutReset() { Hide(); }
    virtual void ShowWithoutReset() { Show(); }
    /// Called when the window reopens after a trophy screen that it requested, even if the trophy couldn't be shown.
    virtual void BackFromRewardScreen() {}

    /// Writes the player's next match into GameInfo. Returns false if there is none.
    virtual bool SetUpNextMatch() { return false; }
    /// Starts the player's next match immediately, without the match preview. Only used by legacy screens.
    void PlayMatch();
    /// Opens the match preview for the selected match, or for the player's next match.
    virtual void PreviewMatch() {}
};

}  // namespace Corvane::KeldarFootball
