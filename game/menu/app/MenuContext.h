#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// The type of the current screen. GameMode stands for all modes, including their team selection.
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

/// What to restore when the player returns from the shop or the team selection.
struct PreviousContext {
    std::string screen;  ///< name of the screen's entry; empty for the home screen
    int id = 0;          ///< selected node, challenge or team; 0 or less if none
    int modeLayer = 0;   ///< open layer of the quick match: 0 none, 1 rosters or preview, 2 settings, 3 team lists
    bool isTeamSelection = false;

    /// Clears everything but `screen`.
    void Default() { SetIDs(0, 0), isTeamSelection = false; }
    void SetIDs(int selected, int layer) { id = selected, modeLayer = layer; }
};

}  // namespace Corvane::KeldarFootball
