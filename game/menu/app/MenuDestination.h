#pragma once

#include "game/menu/app/MenuEntry.h"

namespace Corvane::KeldarFootball {

/// What the last match or level has left for the menu to handle.
struct ReturnState {
    GameType gameType = GameType::Unknown;
    int finished = 0, reward = 0;  ///< Core::Type..., or 0 if none
    bool goToShop = false;
    bool hasLevelUp = false;         ///< a new experience level was reached, which only happens in training
    bool areBasicsComplete = false;  ///< until then, the training map replaces the home screen
    bool isLevelsDebug = false;      ///< started from the developers' map of all mini-games

    static ReturnState Collect();
};

/// The screen to open first. Results are ignored if their mode no longer exists or has no team.
struct MenuDestination {
    enum class Target { Home, Mode, Shop, Reward, Finished };
    Target target = Target::Home;
    MenuMode* mode = nullptr;  ///< nullptr for the home screen
    // Whether to keep the preferences "finished" and "reward", which are then cleared later.
    bool keepFinished = false, keepReward = false;

    static MenuDestination Choose(const ReturnState& state);
};

}  // namespace Corvane::KeldarFootball
