#pragma once

#include "game/debug/bots/BotDecision.h"

namespace Corvane::KeldarFootball {

class TrialMatch;

/// A fixed strategy for a bot with the ball, set by options in the scene's name. "match/person/passes-3/to-1/shoots-34"
/// passes three times to the foremost teammate, runs at the goal, and shoots from 34 units. tools/tricks searches for
/// strategies that win too often.
struct BotStrategy {
    enum Receiver { BestPlaced, FurthestAhead, InFrontOfGoal };

    int passCount = 0;          ///< immediate passes after winning the ball
    int receiver = 0;           ///< the Receiver of these passes
    int volleyDistance = 0;     ///< a receiver within this many units of the goal shoots first time
    int waitTime = 0;           ///< seconds to stand still before running
    int wingOffset = 0;         ///< distance from the middle when running along the wing, in units
    int cutInsideDistance = 0;  ///< distance from the goal line at which he cuts inside, in units
    int shootingDistance = 34;  ///< distance from the goal at which he shoots, in units
    int pressureDistance = 0;   ///< passes if an opponent ahead is within this many units
    int trickDistance = 0;      ///< does a trick if an opponent ahead is within this many units
    int dodgeAngle = 0;         ///< angle by which he turns to get past opponents, in degrees
    int roundsGoalkeeper = 0;   ///< 1 if he also runs round the goalkeeper

    /// True for an option such as "passes-3".
    static bool IsOption(std::string_view word);
    /// The strategy in the options of a match, or empty if there is none.
    static std::optional<BotStrategy> FromOptions(const TrialMatch& trial);
};

class StrategyDecider {
public:
    explicit StrategyDecider(const BotStrategy& strategy) : strategy(strategy) {}

    /// Updates who has the ball. Call before each decision.
    void Update(const PitchView& view, double now);
    /// Decides for the carrier. `goal` is the middle of the goal that he attacks.
    BotDecision Choose(const PitchView& view, Vec3 goal) const;

private:
    struct Opponent {
        float distance = 100, leftOffset = 0;  // units; the sideways offset is positive to the left
    };
    static Opponent NearestOpponentAhead(const PitchView& view, Vec3 direction);
    Vec3 RunTarget(const PitchView& view, Vec3 goal) const;
    std::optional<BotDecision> ChoosePass(const PitchView& view, Vec3 goal) const;
    std::optional<BotDecision> ChooseForwardPass(const PitchView& view, Vec3 goal) const;

    BotStrategy strategy;
    const void* carrier = nullptr;
    int carrierCount = 0;  // number of carriers since the team won the ball
    double now = 0, carrierSince = 0;
};

}  // namespace Corvane::KeldarFootball
