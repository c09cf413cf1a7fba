#pragma once

#include "game/menu/app/MenuContext.h"
#include "game/menu/app/MenuScreen.h"

namespace Corvane::KeldarFootball {

/// Base class for the main screen of a game mode, such as a map, league table or bracket. Apart from the quick match,
/// only one game mode is loaded at a time.
class GameMode : public MenuScreen {
public:
    static void Describe(Type<GameMode>& type);
    /// Opens the overview of the running competition, or leaves the screen if there is none.
    void BackClicked() override;

    /// Whether animations that start automatically, such as unlocking a node, have to wait. The menu clears this flag
    /// when the screen becomes visible.
    bool blockAnimation = true;

    /// Hides the screen while the match preview is open. Call ShowWithoutReset to show it again.
    virtual void HideWithoutReset() { Hide(); }
    virtual void ShowWithoutReset() { Show(); }
    /// Called when the player returns to this screen from the trophy screen.
    virtual void BackFromRewardScreen() {}

    /// Writes the player's next match to GameInfo. Returns false if there is none.
    virtual bool SetUpNextMatch() { return false; }
    /// Starts the player's next match immediately, without the match preview. Only used by legacy screens.
    void PlayMatch();
    /// Opens the preview of the player's selected or next match.
    virtual void PreviewMatch() {}
};

}  // namespace Corvane::KeldarFootball
