#pragma once

#include "game/menu/app/MenuEntry.h"

namespace Corvane::KeldarFootball {

/// What the last match or level has left for the menu to handle.
struct ReturnState {
    GameType game = GameType::Unknown;
    int finished = 0, reward = 0;  ///< Core::Type..., or 0 if none
    bool goToShop = false;
    bool levelUp = false;        ///< a new experience level, which is only reached in training
    bool basicsDone = false;     ///< until then the training map replaces home
    bool isLevelsDebug = false;  ///< started from the developers' map of all mini-games

    static ReturnState Find();
};

/// The first screen to open. Results of a mode that doesn't exist or has no team any more are ignored.
struct MenuDestination {
    enum class To { Home, Mode, Shop, Reward, Finished };
    To to = To::Home;
    MenuMode* mode = nullptr;  ///< nullptr for home
    // Whether the preferences "finished" and "reward" are still needed, and will be cleared later.
    bool keepsFinished = false, keepsReward = false;

    static MenuDestination For(const ReturnState& found);
};

}  // namespace Corvane::KeldarFootball
