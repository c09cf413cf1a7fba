#pragma once

#include "game/menu/app/MenuEntry.h"

namespace Corvane::KeldarFootball {

/// What the last match or level has left for the menu to handle.
struct ReturnState {
    GameType game = GameType::Unknown;
    int finished = 0, reward = 0;  ///< Core::Type..., or 0 if none
    bool goToShop = false;
    bool levelUp = false;        ///< a new experience level was reached, which only happens in training
    bool basicsDone = false;     ///< until then, the training map replaces the home screen
    bool isLevelsDebug = false;  ///< started from the developers' map of all mini-games

    static ReturnState Find();
};

/// The screen to open first. Results are ignored if their mode no longer exists or has no team.
struct MenuDestination {
    enum class Target { Home, Mode, Shop, Reward, Finished };
    Target to = Target::Home;
    MenuMode* mode = nullptr;  ///< nullptr for the home screen
    // Whether to keep the preferences "finished" and "reward", which are then cleared later.
    bool keepsFinished = false, keepsReward = false;

    static MenuDestination For(const ReturnState& state);
};

}  // namespace Corvane::KeldarFootball
