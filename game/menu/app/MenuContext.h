#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Identifies the type of a screen. All game modes share the value GameMode. QuickMatch, Pratcise and UserProfile are
/// only used by legacy screens.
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

/// The screen and selection to restore when the player returns from the shop, the match preview or the team selection.
struct PreviousContext {
    std::string screen;  ///< name of the screen's entry; empty for the home screen
    int id = 0;          ///< what is selected on that screen, such as a node, team, tab or page; 0 or less if none
    int modeLayer = 0;   ///< open layer of the quick match: 0 none, 1 rosters or preview, 2 settings, 3 team lists
    bool isTeamSelection = false;

    /// Clears everything but `screen`.
    void Default() { SetIDs(0, 0), isTeamSelection = false; }
    void SetIDs(int selected, int layer) { id = selected, modeLayer = layer; }
};

}  // namespace Corvane::KeldarFootball
