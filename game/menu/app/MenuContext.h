#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// The kind of screen that is shown. All modes, and their team selection, are `GameMode`.
enum class MenuContext {
    None,  ///< home
    QuickMatch,
    Pratcise,
    Trophies,
    UserProfile,
    Settings,
    Help,
    Events,
    GameMode,
    Shop,
    Achievements,
    Customization,
    DailyQuests,
};

/// Where to return to from the shop or the team selection. Screens store and restore the player's selection here.
struct PreviousContext {
    std::string screen;  ///< name of its entry; empty for home
    int id = 0;          ///< selected node, challenge or team; 0 or less if none
    int modeLayer = 0;   ///< of the quick match: 0 none, 1 rosters or preview, 2 customization, 3 team lists
    bool isTeamSelection = false;

    /// Clears the selection, but not the screen to return to.
    void Default() { SetIDs(0, 0), isTeamSelection = false; }
    void SetIDs(int selected, int layer) { id = selected, modeLayer = layer; }
};

}  // namespace Corvane::KeldarFootball
