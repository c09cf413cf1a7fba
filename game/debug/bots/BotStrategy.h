#pragma once

#include "game/debug/bots/BotDecision.h"

namespace Corvane::KeldarFootball {

class TrialMatch;

/// A fixed strategy for a bot with the ball, set by options in the scene's name. "match/person/passes-3/to-1/shoots-34"
/// passes three times to the foremost teammate, runs at the goal, and shoots from 34 units. tools/tricks searches for
/// strategies that win too often.
struct BotStrategy {
    enum Receiver { WhoeverIsFree, FurthestAhead, BeforeTheGoal };

    int passes = 0;   ///< immediate passes after winning the ball
    int to = 0;       ///< the Receiver of these passes
    int volleys = 0;  ///< a receiver within this many units of the goal shoots first time
    int waits = 0;    ///< seconds to stand still before running
    int wide = 0;     ///< distance from the middle when running along the wing, in units
    int turns = 0;    ///< distance from the goal line at which he cuts inside, in units
    int shoots = 34;  ///< distance from the goal at which he shoots, in units
    int flees = 0;    ///< passes if an opponent ahead is within this many units
    int tricks = 0;   ///< does a trick if an opponent ahead is within this many units
    int dodges = 0;   ///< angle by which he turns to get past opponents, in degrees
    int rounds = 0;   ///< 1 if he also runs round the goalkeeper

    /// True for an option such as "passes-3".
    static bool Knows(std::string_view word);
    /// The strategy in the options of a match, or empty if there is none.
    static std::optional<BotStrategy> Of(const TrialMatch& trial);
};

class StrategyDecisions {
public:
    explicit StrategyDecisions(const BotStrategy& strategy) : habit(strategy) {}

    /// Updates who has the ball. Call before each decision.
    void See(const PitchView& view, double now);
    /// Decides for the carrier. `goal` is the middle of the goal that he attacks.
    BotDecision Choose(const PitchView& view, Vec3 goal) const;

private:
    struct Opponent {
        float distance = 100, aside = 0;  // units; the sideways offset is positive to the left
    };
    static Opponent NearestAhead(const PitchView& view, Vec3 direction);
    Vec3 NextPoint(const PitchView& view, Vec3 goal) const;
    std::optional<BotDecision> Pass(const PitchView& view, Vec3 goal) const;
    std::optional<BotDecision> PassToForemost(const PitchView& view, Vec3 goal) const;

    BotStrategy habit;
    const void* carrier = nullptr;
    int carriers = 0;  // number of carriers since the team won the ball
    double now = 0, since = 0;
};

}  // namespace Corvane::KeldarFootball
