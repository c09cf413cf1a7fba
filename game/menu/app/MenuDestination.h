#pragma once

#include "game/menu/app/MenuEntry.h"

namespace Corvane::KeldarFootball {

/// The outcome of the last match or level, which determines the screen that the menu opens first.
struct ReturnState {
    GameType gameType = GameType::Unknown;
    int finishedResultType = 0, rewardResultType = 0;  ///< result types (Core::Type...); 0 if none
    bool goToShop = false;
    bool hasLevelUp = false;  ///< whether a new experience level was reached, which only happens in training
    /// Whether the player has completed the training. Until then, the training map replaces the home screen.
    bool isTrainingComplete = false;
    bool isLevelsDebug = false;  ///< whether the level was started from the developers' map of all mini-games

    static ReturnState Collect();
};

/// The screen that the menu opens first, for example to show a trophy after a match.
struct MenuDestination {
    enum class Target { Home, Mode, Shop, Reward, Finished };
    Target target = Target::Home;
    MenuMode* mode = nullptr;  ///< nullptr for the home screen
    // Whether to keep the results in the preferences "finished" and "reward", so that they can still be announced.
    bool shouldKeepFinishedResult = false, shouldKeepRewardResult = false;

    static MenuDestination Choose(const ReturnState& state);
};

}  // namespace Corvane::KeldarFootball
