#pragma once

#include "game/debug/thumbs/SimulatedTouches.h"

namespace Corvane::KeldarFootball {

class TrialMatch;

/// The abilities and preferences of a bot that plays a match by touch.
struct BotProfile {
    std::string_view name = {};
    float perceptionDelay = 0, decisionInterval = 0;  ///< seconds
    TouchPrecision touchSkill = {};
    float shootingRange = 0;               ///< distance from the goal, in units
    float judgementError = 0;              ///< largest relative error when rating its options
    float longShotChance = 0;              ///< estimated scoring chance from more than 32 units
    bool weighsOptions = false;            ///< compares runs, passes and shots; otherwise it runs at the goal
    bool prefersCrosses = false;           ///< prefers the wing, and crosses from there
    float shotChance = 0, passChance = 0;  ///< probabilities per decision, if it doesn't compare options
    bool holdsPressButton = false;         ///< holds the button until the ball is won, instead of tapping it
    bool isHasty = false;                  ///< often requests the next pass or shot before the ball arrives
    bool sprintsToGoal = false;            ///< while the goal is far away
    bool showsOff = false;                 ///< prefers tricks and slides, which some quests require
    bool usesExploits = false;             ///< uses exploits wherever possible

    /// The profile selected by the options in the scene's name.
    static BotProfile FromOptions(const TrialMatch& trial);
};

}  // namespace Corvane::KeldarFootball
