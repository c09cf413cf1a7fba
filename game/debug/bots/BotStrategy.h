#pragma once

#include "game/debug/bots/BotDecision.h"

namespace Corvane::KeldarFootball {

class TrialMatch;

/// A fixed strategy for a bot with the ball, given by numbers in the scene's name.
/// "match/person/passes-3/to-1/shoots-34" passes three times to the foremost teammate, runs at the goal, and shoots
/// from 34 units. tools/tricks searches for strategies that win too often.
struct BotStrategy {
    enum Receiver { WhoeverIsFree, FurthestAhead, BeforeTheGoal };

    int passes = 0;   ///< number of immediate passes after his team has won the ball
    int to = 0;       ///< the Receiver of these passes
    int volleys = 0;  ///< units: a receiver this close to the goal shoots with his first touch
    int waits = 0;    ///< seconds to stand still before he runs
    int wide = 0;     ///< units from the middle at which he runs along a wing
    int turns = 0;    ///< units from the goal line at which he turns to the goal
    int shoots = 34;  ///< units from the goal at which he shoots
    int flees = 0;    ///< units: passes if an opponent ahead is this close
    int tricks = 0;   ///< units: does a trick if an opponent ahead is this close
    int dodges = 0;   ///< degrees by which he turns to get past opponents
    int rounds = 0;   ///< 1: also runs round the goalkeeper

    /// True for an option such as "passes-3".
    static bool Knows(std::string_view word);
    /// The strategy in the options of a match, or empty if there is none.
    static std::optional<BotStrategy> Of(const TrialMatch& trial);
};

class StrategyDecisions {
public:
    explicit StrategyDecisions(const BotStrategy& habit) : habit(habit) {}

    /// Updates who has the ball. Call before each decision.
    void See(const PitchView& view, double now);
    /// Decides for the carrier. `goal` is the middle of the goal that he attacks.
    BotDecision Choose(const PitchView& view, Vec3 goal) const;

private:
    struct Opponent {
        float distance = 100, aside = 0;  // `aside`: to the left of his direction; negative: to the right
    };
    static Opponent NearestAhead(const PitchView& view, Vec3 way);
    Vec3 NextPoint(const PitchView& view, Vec3 goal) const;
    std::optional<BotDecision> Pass(const PitchView& view, Vec3 goal) const;
    std::optional<BotDecision> PassToForemost(const PitchView& view, Vec3 goal) const;

    BotStrategy habit;
    const void* carrier = nullptr;
    int carriers = 0;  // carriers since his team won the ball
    double now = 0, since = 0;
};

}  // namespace Corvane::KeldarFootball
