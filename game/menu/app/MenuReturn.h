#pragma once

#include "game/menu/app/MenuEntry.h"

namespace Corvane::KeldarFootball {

/// What the menu finds when it is entered: the last match or level left it behind.
struct HandOff {
    GameType game = GameType::Unknown;
    int finished = 0, reward = 0;  ///< Core::Type...
    bool goToShop = false;
    bool levelUp = false;        ///< a new level of experience, which only training brings
    bool basicsDone = false;     ///< until then the training map stands in for home
    bool isLevelsDebug = false;  ///< a developer chose the level, from the map of all mini-games

    static HandOff Find();
};

/// Where the player is taken first. A mode that is not built, or has lost its team, leads nowhere.
struct MenuReturn {
    enum class To { Home, Mode, Shop, Reward, Finished };
    To to = To::Home;
    MenuMode* mode = nullptr;  ///< none for home
    // What was left behind is forgotten unless somebody else will clear it.
    bool keepsFinished = false, keepsReward = false;

    static MenuReturn For(const HandOff& found);
};

}  // namespace Corvane::KeldarFootball
