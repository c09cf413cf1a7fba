#pragma once

#include "game/menu/app/MenuContext.h"
#include "game/menu/app/MenuScreen.h"

namespace Corvane::KeldarFootball {

/// The window of a mode, such as a map, table or bracket. Besides the quick match, only one mode's window is loaded at
/// a time.
class GameMode : public MenuScreen {
public:
    static void Describe(Type<GameMode>& type);
    /// Opens the mode's overview, if it has one.
    void BackClicked() override;

    /// While true, automatic animations such as unlocking a node are held back. Cleared once the menu actually shows
    /// the window, which is after any reward, notice or loading indicator.
    bool blockAnimation = true;

    /// Hides the window while the match preview is shown. Keeps the selection and the scroll position.
    virtual void HideWithoutReset() { Hide(); }
    virtual void ShowWithoutReset() { Show(); }
    /// Called when the window is shown again after a trophy that it requested, even if the trophy could not be shown.
    virtual void BackFromRewardScreen() {}

    /// Writes the player's next match into GameInfo. Returns false if there is none.
    virtual bool SetUpNextMatch() { return false; }
    /// Starts the player's next match immediately, without the match preview.
    void PlayMatch();
    /// Opens the match preview for the selected match, or for the player's next one.
    virtual void PreviewMatch() {}
};

}  // namespace Corvane::KeldarFootball
