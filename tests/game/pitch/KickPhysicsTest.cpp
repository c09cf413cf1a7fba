#include <gtest/gtest.h>

#include "game/pitch/flight/BallTrajectory.h"
#include "game/pitch/flight/KickPhysics.h"

using namespace Corvane::KeldarFootball;

namespace {

// The team AI and the touch controls rely on these distances. They must change together with the ranges of the six
// kinds of kick.
TEST(KickPhysicsTest, PassesAndThrowsHaveTheirRange) {
    struct Case {
        KickType type;
        int angle, power;
        float firstBounce, tolerance;
    };
    for (const Case& c : std::initializer_list<Case>{{KickType::Pass, 30, 30, 53, 1.5f},
                                                     {KickType::Pass, 30, 50, 86, 1.5f},
                                                     {KickType::Pass, 35, 35, 65, 1.5f},
                                                     {KickType::Pass, 20, 75, 106, 1.5f},
                                                     {KickType::Pass, 40, 100, 155, 1.5f},
                                                     {KickType::ThrowIn, 40, 0, 9.5f, 0.5f},
                                                     {KickType::ThrowIn, 30, 100, 40, 1}}) {
        const TrajectorySample sample = CreateSample(KickPhysics(), c.type, c.angle, c.power);
        EXPECT_NEAR(sample.FirstBounceDistance(), c.firstBounce, c.tolerance) << c.angle << " at " << c.power;
    }
}

TEST(KickPhysicsTest, FlatPassesOutrunTheDribbler) {
    const TrajectorySample sample = CreateSample(KickPhysics(), KickType::Pass, 0, 30);
    EXPECT_GT(sample.curveX.Evaluate(sample.midRollTime), 27);
    EXPECT_GT(KickPhysics().GetAngleShotVelocity({0, 0}, 0.3f, KickType::Pass).x, 15.2f);
    EXPECT_NEAR(CreateSample(KickPhysics(), KickType::Nudge, 0, 20).distance, 20, 3);
}

/// The height of a kick at the goal line, this far away.
float HeightAt(float distance, Vec3 velocity, KickType type) {
    Vec3 last{0, 0.43f, 0}, crossing{0};
    BallTrajectory(BallPhysicsProperties(), type)
        .KdeSkonci(
            last, velocity, [&](const BallTrajectoryPoint& point) { last = point.position; },
            [&](Vec3 next) {
                crossing = next;
                return next.x >= distance;
            });
    return last.y + (crossing.y - last.y) * (distance - last.x) / (crossing.x - last.x);
}

TEST(KickPhysicsTest, StrongerShotsFlyHigherAndThenOverTheBar) {
    constexpr float kBar = 5.4f;
    const KickPhysics kickPhysics;
    for (const float distance : {15.0f, 20.0f, 25.0f, 30.0f}) {
        const auto height = [&](float power, float aim) {
            const Vec3 from{0, 0.43f, 0};
            return HeightAt(distance, kickPhysics.DetermineShotPower(from, {distance, aim, 0}, power, 1, false),
                            KickType::Shot);
        };
        EXPECT_GT(height(0.8f, 0.43f), 4.2f) << distance;
        EXPECT_LT(height(0.8f, 0.43f), 5.35f) << distance;
        EXPECT_GT(height(0.9f, 0.43f), kBar) << distance;
        EXPECT_NEAR(height(0.8f, 1.5f), 2.5f, 0.6f) << distance;
        EXPECT_LT(height(0.4f, 0.43f), height(0.8f, 0.43f)) << distance;
    }
}

TEST(KickPhysicsTest, PenaltiesGoInAtFifteenDegreesAndOverAtTwentyTwo) {
    const auto height = [](float elevation, float power) {
        return HeightAt(19, KickPhysics().GetAngleShotVelocity({0, elevation}, power, KickType::Shot), KickType::Pass);
    };
    for (const float power : {0.0f, 0.5f, 1.0f}) EXPECT_LT(height(15, power), 5.4f);
    EXPECT_GT(height(22, 0.5f), 5.4f);
}

TEST(KickPhysicsTest, LongShotSettingsApplyAboveFiveDegrees) {
    KickPhysics kickPhysics;
    const auto speed = [&](float elevation) {
        return glm::length(kickPhysics.GetAngleShotVelocity({0, elevation}, 0.6f, KickType::Shot));
    };
    EXPECT_FLOAT_EQ(speed(5), speed(5.01f));
    kickPhysics.longShotSettings = {50, 50};
    EXPECT_FLOAT_EQ(speed(5.01f), 50 * 1.25f);
    EXPECT_FLOAT_EQ(speed(5), 28 * 1.25f);
}

TEST(KickPhysicsTest, KicksGoInTheirDirection) {
    for (const Vec3 direction : {kRight, -kRight, kForward, -kForward, Normalized(Vec3(1, 0, 1))}) {
        const Vec3 velocity = KickPhysics().GetAngleShotVelocity(20, 0.5f, direction, KickType::Pass);
        EXPECT_NEAR(AngleBetween(Flat(velocity), direction), 0, 0.1f);
        EXPECT_NEAR(AngleBetween(velocity, direction), 20, 0.1f);
    }
}

TEST(KickPhysicsTest, PenaltyElevationIsLimited) {
    const Vec3 spot{81, 0.43f, 0};
    const auto elevation = [&](Vec3 target) {
        const Vec3 velocity = KickPhysics().DeterminePenaltyShotPower(spot, target, 1);
        return AngleBetween(velocity, Flat(velocity));
    };
    EXPECT_NEAR(elevation({100, 60, 0}), 27, 0.1f);
    EXPECT_NEAR(elevation({100, -60, 0}), 27, 0.1f);  // the same far below
    EXPECT_GE(elevation({100, 0.43f, 0}), 1);
}

}  // namespace
