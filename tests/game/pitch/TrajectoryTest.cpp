#include <gtest/gtest.h>

#include "game/pitch/flight/TrajectorySampleData.h"

using namespace Corvane::KeldarFootball;

namespace {

using Reason = TrajectorySampleData::CheckStatus;
using Kind = TrajectorySampleData::SearchType;

class TrajectoryTest : public testing::Test {
protected:
    KickPhysics kickPhysics;
    TrajectorySampleData data{kickPhysics};
    TrajectoryCandidates found;
};

TEST_F(TrajectoryTest, FlightEndsWithItsConditionOrAtRest) {
    const BallTrajectory flight(kickPhysics.ball);
    int steps = 0;
    const auto count = [&](const BallTrajectoryPoint&) { ++steps; };
    EXPECT_FLOAT_EQ(flight.KdeSkonci({0, 1, 0}, {10, 0, 0}, count, [](Vec3) { return true; }).time,
                    kickPhysics.ball.timeStep);
    EXPECT_EQ(steps, 0);
    const auto end = flight.KdeSkonci({0, 0.43f, 0}, {10, 10, 0});
    EXPECT_GT(end.position.x, 20);
    EXPECT_NEAR(end.position.y, 0.43f, 1e-4f);

    BallPhysicsProperties ice;
    ice.rollDrag = ice.slipDrag = 0;
    EXPECT_LT(BallTrajectory(ice).KdeSkonci({0, 0.43f, 0}, {10, 0, 0}).time, 300);
}

TEST_F(TrajectoryTest, ShotsFlyLikeFasterPasses) {
    BallPhysicsProperties ball;
    ball.drag = 0;
    const auto land = [&](KickType type, Vec3 velocity) {
        return BallTrajectory(ball, type)
            .KdeSkonci(
                {0, 0.43f, 0}, velocity, [](const BallTrajectoryPoint&) {}, [](Vec3 next) { return next.y < 0.43f; });
    };
    const auto pass = land(KickType::Pass, {20, 10, 0}), shot = land(KickType::Shot, {25, 12.5f, 0});
    EXPECT_NEAR(pass.position.x, shot.position.x, 0.4f);
    EXPECT_NEAR(pass.time, shot.time * 1.25f, 0.03f);
}

TEST_F(TrajectoryTest, SamplesHaveTheKeyTimesOfAKick) {
    const TrajectorySample& lob = data.CreateSample(KickType::Pass, 30, 50);
    EXPECT_NEAR(lob.MaxY(), 15.4f, 0.5f);
    EXPECT_NEAR(lob.firstBounceTime, 3.5f, 0.1f);
    EXPECT_NEAR(lob.curveY.Evaluate(lob.firstBounceTime), 0, 0.5f);
    EXPECT_GT(lob.longPassMinDistance, 5);
    EXPECT_NEAR(lob.curveY.Evaluate(lob.firstBounceTime / 2), lob.MaxY(), 0.5f);
    EXPECT_GT(lob.distance, lob.FirstBounceDistance());

    const TrajectorySample& flat = data.CreateSample(KickType::Pass, 0, 50);
    EXPECT_EQ(flat.firstBounceTime, 0);
    EXPECT_EQ(flat.longPassMinDistance, 0);
    EXPECT_NEAR(flat.curveY.Evaluate(1), 0, 1e-5f);
    EXPECT_GT(flat.midRollTime, flat.startRollTime);

    EXPECT_NEAR(data.CreateSample(KickType::ThrowIn, 20, 50).curveY.Evaluate(0), 3 - 0.43f, 1e-5f);
    EXPECT_EQ(&data.CreateSample(KickType::Pass, 30, 50), &lob);
}

TEST_F(TrajectoryTest, GridIsSortedByAngleThenByPower) {
    ASSERT_EQ(data.GridSamples().size(), 60u);
    EXPECT_EQ(data.GridSamples()[7]->angle, 5);
    EXPECT_EQ(data.GridSamples()[7]->shotPowerPerc, 20);
    const TrajectorySample* reaches = data.FindByDistance(60);
    ASSERT_TRUE(reaches);
    EXPECT_EQ(reaches->angle, 0);
    EXPECT_EQ(data.FindByDistance(1000), nullptr);
    EXPECT_GT(data.LongPassMinDistance(), 0);
}

TEST_F(TrajectoryTest, ChecksWhetherASampleFits) {
    const TrajectorySample& flat = data.CreateSample(KickType::Pass, 0, 40);
    const TrajectorySample& lob = data.CreateSample(KickType::Pass, 30, 30);
    struct Case {
        const TrajectorySample& sample;
        TrajectorySampleData::Requirements wish;
        Reason reason;
    };
    for (const Case& c : std::initializer_list<Case>{
             {flat, {.distance = 20}, Reason::OK},
             {flat, {.distance = 500}, Reason::TooShort},
             {flat, {.distance = 20, .obstacleDistance = 10}, Reason::InvalidType},
             {flat, {.distance = 20, .minArrivalTime = 0.1f}, Reason::TooLong},
             {lob, {.distance = 25}, Reason::TooHigh},
             {lob, {.distance = 52}, Reason::OK},
             {lob, {.distance = 52, .obstacleDistance = 1}, Reason::TooLow},
             {lob, {.distance = 52, .obstacleDistance = 25}, Reason::OK},
             {lob, {.distance = 52, .obstacleDistance = 51}, Reason::TooLow},
         }) {
        const auto verdict = TrajectorySampleData::CheckSample(c.sample, c.wish);
        EXPECT_EQ(int(verdict.status), int(c.reason))
            << c.sample.angle << " " << c.wish.distance << " " << c.wish.obstacleDistance;
    }
    const auto verdict = TrajectorySampleData::CheckSample(flat, {.distance = 20});
    EXPECT_NEAR(flat.curveX.Evaluate(verdict.distTime), 20, 0.01f);
}

TEST_F(TrajectoryTest, PassesArriveAfterTheirReceiver) {
    for (const float time : {1.0f, 1.6f, 2.4f}) {
        found.clear();
        ASSERT_GT(data.FindByDistanceAndTime(35, time, 0, found), 0) << time;
        for (const auto& candidate : found) {
            EXPECT_GT(candidate.distTime, time);
            EXPECT_NEAR(candidate.sample->curveX.Evaluate(candidate.distTime), 35, 0.5f);
        }
        const auto* best = FindBest(found, PassSampleComparer);
        EXPECT_LT(best->distTime, time * 2);
    }
}

TEST_F(TrajectoryTest, FindsAKickForEveryDistance) {
    struct Case {
        Kind kind;
        float distance;
        int angle, power;
    };
    for (const Case& c : std::initializer_list<Case>{{Kind::ThrowIn, 5, 40, 0},
                                                     {Kind::ThrowIn, 50, 30, 100},
                                                     {Kind::Corner, 20, 15, 20},
                                                     {Kind::Corner, 130, 20, 75},
                                                     {Kind::Pass, 10, 0, 30},
                                                     {Kind::Pass, 170, 40, 100}}) {
        found.clear();
        EXPECT_EQ(data.FindByInterpolation({.type = c.kind, .distance = c.distance}, found), 1);
        EXPECT_EQ(found.back().sample->angle, c.angle);
        EXPECT_EQ(found.back().sample->shotPowerPerc, c.power);
    }
    // The softest kick that gets there.
    found.clear();
    data.FindByInterpolation({.minAngle = 0, .maxAngle = 0, .distance = 60}, found);
    const TrajectorySample& chosen = *found.back().sample;
    EXPECT_GE(chosen.curveX.Evaluate(chosen.midRollTime), 60);
    const TrajectorySample& softer = data.CreateSample(KickType::Pass, 0, chosen.shotPowerPerc - 8);
    EXPECT_LT(softer.curveX.Evaluate(softer.midRollTime), 60);

    found.clear();
    EXPECT_EQ(data.FindByInterpolation({.minAngle = 10, .maxAngle = 5, .distance = 60, .minResults = 0}, found), 2);
    EXPECT_EQ(found.back().sample->angle, 15);
}

TEST_F(TrajectoryTest, QueriesInterpolateTheGrid) {
    const auto query = data.QueryData(32.5f, 0.5f);
    const auto at = [&](int angle, int power) { return data.FindExact(angle, power)->curveX.Evaluate(1); };
    EXPECT_NEAR(*query.QueryX(1, false), (at(30, 40) + at(30, 60) + at(35, 40) + at(35, 60)) / 4, 0.01f);
    EXPECT_NEAR(*data.QueryData(45, 1).QueryX(1, false), at(45, 100), 0.01f);
    EXPECT_FALSE(query.QueryY(1000, false));
    EXPECT_NEAR(*query.QueryY(1, true), 0, 0.01f);
}

TEST(SampleComparerTest, ComparesHighAndLowBalls) {
    const KickPhysics kickPhysics;
    const TrajectorySample lob = CreateSample(kickPhysics, KickType::Pass, 30, 50),
                           flat = CreateSample(kickPhysics, KickType::Pass, 0, 50);
    const auto candidate = [](const TrajectorySample& sample, float place, float late = 0.1f) {
        TrajectorySampleWrapped wrapped{.sample = &sample, .desiredTime = 1, .distTime = 1 + late};
        wrapped.distanceToPosition = place;
        return wrapped;
    };
    const auto slot = [](TeamPositionType type, TeamPositionSide side, float z) {
        return TeamFormationPosition{.type = type, .side = side, .attackingPosition = {0, 0, z}};
    };
    const auto wing = slot(TeamPositionType::Midfielder, TeamPositionSide::Left, -30);
    const auto otherWing = slot(TeamPositionType::Midfielder, TeamPositionSide::Right, 30);
    const auto center = slot(TeamPositionType::Midfielder, TeamPositionSide::Center, -5);

    EXPECT_LT(SampleComparer(center, center, true).Compare(candidate(flat, 9), candidate(lob, 4)), 0);
    EXPECT_GT(SampleComparer(wing, otherWing, false).Compare(candidate(flat, 4), candidate(lob, 9)), 0);
    EXPECT_LT(SampleComparer(wing, wing, true).Compare(candidate(flat, 4), candidate(lob, 9)), 0);
    EXPECT_GT(SampleComparer(center, center, true).Compare(candidate(flat, 4, 0.5f), candidate(flat, 4)), 0);
    auto cutOut = candidate(flat, 1);
    cutOut.isIntercepted = true;
    EXPECT_GT(SampleComparer(center, center, true).Compare(cutOut, candidate(lob, 9, 3)), 0);
}

}  // namespace
