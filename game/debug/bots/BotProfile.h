#pragma once

#include "game/debug/thumbs/SimulatedTouches.h"

namespace Corvane::KeldarFootball {

class MatchOptions;

/// The skills and preferences of a bot that plays matches with simulated touches.
struct BotProfile {
    std::string_view name = {};
    float perceptionDelay = 0, decisionInterval = 0;  ///< in seconds
    TouchSkill touchSkill = {};
    float shootingRange = 0;                   ///< maximum distance from the goal for a shot, in units
    float maxRelativeJudgementError = 0;       ///< maximum relative error when the bot compares its options
    float estimatedLongShotScoringChance = 0;  ///< estimated chance of scoring from more than 32 units
    bool choosesBestAction = false;  ///< compares runs, passes and shots; if false, the bot mostly runs at the goal
    bool prefersCrosses = false;     ///< prefers the wings, and crosses from there
    /// Probabilities per decision, used only if choosesBestAction is false.
    float shotProbability = 0, passProbability = 0;
    bool holdsChaseButton = false;       ///< holds the chase button until the ball is won, instead of tapping it
    bool prefersFirstTimeKicks = false;  ///< often requests the next pass or shot before the ball arrives
    bool sprintsToGoal = false;          ///< sprints while the goal is far away
    bool prefersTricks = false;          ///< prefers tricks and slides, which some quests require
    bool usesKnownExploits = false;      ///< uses known exploits, see MatchBotExploits.cpp

    /// The profile selected by the options in the scene's name.
    static BotProfile FromOptions(const MatchOptions& matchOptions);
};

}  // namespace Corvane::KeldarFootball
