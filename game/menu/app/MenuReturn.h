#pragma once

#include "game/menu/app/MenuEntry.h"

namespace Corvane::KeldarFootball {

/// What the menu finds when it is entered: the last match or level left it behind.
struct HandOff {
    GameType game = GameType::Unknown;
    int finished = 0, reward = 0;  ///< Core::Type...
    bool goToShop = false;
    bool levelUp = false;     ///< the player has reached a level that is not claimed yet
    bool basicsDone = false;  ///< until then the training map stands in for home

    static HandOff Find();
};

/// Where the player is taken first.
struct MenuReturn {
    enum class To { LevelUp, Reward, Finished, Shop, Mode, Home };
    To to = To::Home;
    MenuMode* mode = nullptr;
    bool operator==(const MenuReturn&) const = default;
};

/// The ways to try, in this order, until one can be gone; home, or what stands in for it, is always the last.
std::vector<MenuReturn> WaysBack(const HandOff& found);

}  // namespace Corvane::KeldarFootball
