#include <gtest/gtest.h>

#include "game/match/director/interruptions/Shootout.h"

namespace Corvane::KeldarFootball {

namespace {

TEST(Shootout, EndsWhenOneSideCannotBeCaught) {
    struct Case {
        Score goals;
        int round;
        bool bothHaveKicked, isDecided;
    };
    const Case cases[] = {
        {{3, 0}, 3, true, true},    // two kicks are left to score three goals
        {{3, 0}, 3, false, false},  // three kicks are left
        // The next kick may still equalise.
        {{2, 0}, 3, false, false},
        {{4, 2}, 4, true, true},
        {{4, 3}, 5, false, false},
        {{5, 3}, 5, false, true},
        {{0, 3}, 3, false, true},  // the home side has two kicks left
        {{2, 2}, 5, true, false},
        {{3, 2}, 5, true, true},
        {{5, 4}, 6, false, false},  // one kick each
        {{5, 4}, 6, true, true},
        {{1, 0}, 1, true, false},
        {{2, 0}, 2, true, false},
    };
    for (const Case& c : cases) {
        EXPECT_EQ(IsShootoutDecided(c.goals, c.round, c.bothHaveKicked), c.isDecided)
            << c.goals.home << ":" << c.goals.away << " in round " << c.round;
    }
}

}  // namespace

}  // namespace Corvane::KeldarFootball
