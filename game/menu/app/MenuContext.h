#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// The kind of screen that is up. Modes, and whatever chooses a team for them, are all `GameMode`.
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

/// Where a detour to the shop or to the choice of a team leads back to. Windows write into it what the player has
/// selected, and find it there when they are shown again.
struct PreviousContext {
    std::string screen;  ///< name of its entry; empty: home
    int id = 0;          ///< node, challenge or team; 0 or less: none
    int modeLayer = 0;   ///< of the quick match: 0 none, 1 rosters or preview, 2 customization, 3 lists of teams
    bool isTeamSelection = false;

    /// Forgets what was selected, not where to return to.
    void Default() { SetIDs(0, 0), isTeamSelection = false; }
    void SetIDs(int selected, int layer) { id = selected, modeLayer = layer; }
};

}  // namespace Corvane::KeldarFootball
