#pragma once

#include "game/pitch/contracts/LevelRules.h"

namespace Corvane::KeldarFootball {

/// Handles the buttons on the help screen and the result screen of a level. The base class handles the pause menu.
class LevelHost : public LevelRules {
public:
    /// The host of the current level, or nullptr.
    static LevelHost* Instance() { return dynamic_cast<LevelHost*>(LevelRules::Instance()); }

    /// Opens or closes the help screen. Game time is paused while it is open.
    virtual void HintClicked() = 0;
    /// Called when the player leaves the result screen. Returns to the menu if `shouldQuit` is true, otherwise restarts
    /// the level.
    virtual void ResultClicked(bool shouldQuit) = 0;
    virtual void RestartClicked() = 0;
    /// Called when the player skips the level. The level counts as won, and the menu opens.
    virtual void SkipClicked() = 0;
};

}  // namespace Corvane::KeldarFootball
