#pragma once

#include "game/debug/thumbs/SimulatedTouches.h"

namespace Corvane::KeldarFootball {

class TrialMatch;

/// The abilities and preferences of a bot that plays a match by touch.
struct BotProfile {
    std::string_view name = {};
    float seesLate = 0, decidesEvery = 0;  ///< seconds
    Skill thumbs = {};
    float shootsFrom = 0;                  ///< distance from the goal, in units
    float misjudges = 0;                   ///< largest relative error when rating its options
    float longShots = 0;                   ///< estimated scoring chance from more than 32 units
    bool weighs = false;                   ///< compares runs, passes and shots; otherwise it runs at the goal
    bool crosses = false;                  ///< prefers the wing, and crosses from there
    float shootsOnce = 0, passesOnce = 0;  ///< probabilities per decision, if it doesn't compare options
    bool holdsPress = false;               ///< holds the button until the ball is won, instead of tapping it
    bool isHasty = false;                  ///< often requests the next pass or shot before the ball arrives
    bool sprints = false;                  ///< while the goal is far away
    bool showsOff = false;                 ///< prefers tricks and slides, which some quests require
    bool copies = false;                   ///< uses exploits wherever possible

    /// The profile selected by the options in the scene's name.
    static BotProfile Named(const TrialMatch& trial);
};

}  // namespace Corvane::KeldarFootball
