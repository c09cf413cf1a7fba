#pragma once

#include "game/debug/bots/PersonChoice.h"

namespace Corvane::KeldarFootball {

class TrialMatch;

/// What a person does with the ball each time, whatever else he could do: a few numbers, each a word behind the scene's
/// name. "match/person/passes-3/to-1/shoots-34" passes three times to whoever is furthest ahead, runs at the goal and
/// shoots from 34 units before it. tools/tricks searches for habits that win too often.
struct Habit {
    enum Receiver { WhoeverIsFree, FurthestAhead, BeforeTheGoal };

    int passes = 0;   ///< how many he plays at once after his team has won the ball
    int to = 0;       ///< the Receiver of all his passes
    int volleys = 0;  ///< units before the goal: whoever gets a pass within them shoots with his first touch
    int waits = 0;    ///< seconds for which he stands there before he runs
    int wide = 0;     ///< units from the middle: he runs along a wing
    int turns = 0;    ///< units before the goal line: so far he runs there, and then at the goal
    int shoots = 34;  ///< units before the goal
    int flees = 0;    ///< units: passes if an opponent is so near ahead
    int tricks = 0;   ///< units: does a trick if one is
    int dodges = 0;   ///< degrees by which he runs past opponents
    int rounds = 0;   ///< 1: runs round the goalkeeper, too

    /// True for a word such as "passes-3".
    static bool Knows(std::string_view word);
    /// The one that a match's words describe; none if they say nothing of it.
    static std::optional<Habit> Of(const TrialMatch& trial);
};

/// Decides by a habit.
class HabitualChoice {
public:
    explicit HabitualChoice(const Habit& habit) : habit(habit) {}

    /// Sees who has the ball, before each decision.
    void See(const PitchView& view, double now);
    /// For whoever has the ball. `goal` is the middle of the one that he attacks.
    PersonChoice Choose(const PitchView& view, Vec3 goal) const;

private:
    struct Opponent {
        float distance = 100, aside = 0;  // to the left of his way, or to the right if negative
    };
    static Opponent NearestAhead(const PitchView& view, Vec3 way);
    Vec3 NextPoint(const PitchView& view, Vec3 goal) const;
    std::optional<PersonChoice> Pass(const PitchView& view, Vec3 goal) const;
    std::optional<PersonChoice> PassToForemost(const PitchView& view, Vec3 goal) const;

    Habit habit;
    const void* carrier = nullptr;
    int carriers = 0;  // since his team won the ball
    double now = 0, since = 0;
};

}  // namespace Corvane::KeldarFootball
