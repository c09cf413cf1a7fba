/*
 * Feeds destinations to AbstractController::DestinationToWorldSpace() with a fixed forward
 * direction and checks the speed, angles and turn direction it writes.
 */
#include <gtest/gtest.h>

#include "game/pitch/contracts/AbstractController.h"

using namespace Corvane::KeldarFootball;

namespace {

TEST(SteeringTest, ConvertsDestinationsIntoAnimatorValues) {
    struct Case {
        Vec3 destination;
        float speed, angle, direction;
    };
    // Speed fits the squared length capped at 1: 0.5 gives 0.25 and 3 gives 1. Angles stop at
    // ±179, and just behind the player a tiny x of 0.001 picks the side. No destination gives
    // direction 1, not 0.
    for (const Case& c : std::initializer_list<Case>{{{0, 0, 0}, 0, 0, 1},
                                                     {{0, 0, 0.5f}, 0.25f, 0, 0},
                                                     {{3, 0, 0}, 1, 90, 1},
                                                     {{-1, 0, 0}, 1, -90, -1},
                                                     {{0.001f, 0, -1}, 1, 179, 1},
                                                     {{-0.001f, 0, -1}, 1, -179, -1}}) {
        // Starts at 45, an angle no case expects, so a skipped write would show.
        LocomotionParams steering{.angle = 45};
        AbstractController::DestinationToWorldSpace(kForward, c.destination, steering, true);
        EXPECT_EQ(steering.angle, 45);  // a pivot keeps its angle
        AbstractController::DestinationToWorldSpace(kForward, c.destination, steering, false);
        EXPECT_NEAR(steering.speed, c.speed, 1e-4f);
        EXPECT_NEAR(steering.angle, c.angle, 1e-3f);
        EXPECT_NEAR(steering.angleCheck, c.angle, 1e-3f);
        EXPECT_NEAR(steering.direction, c.direction, 1e-4f);
    }
}

}  // namespace
