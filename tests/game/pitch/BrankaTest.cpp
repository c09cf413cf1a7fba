#include "PitchFixture.h"

namespace Corvane::KeldarFootball {

namespace {

class BrankaTest : public PitchFixture {
protected:
    BrankaTest() {
        match.home = &AddTeam(TeamSide::Home, FieldSide::Left);
        match.away = &AddTeam(TeamSide::Away, FieldSide::Right);
        keeper = &AddPlayer({95, 0, 0}, match.away, true, 270);
        Controls(*keeper).canCatch = false;
        right->SetBrankar(keeper);
    }
    std::vector<ShotPrediction>& Shots() { return Controls(*keeper).shots; }

    FakeMatch match;
    FakePlayer* keeper;
};

TEST_F(BrankaTest, KnowsItsGeometry) {
    for (const Branka* goal : {left, right}) {
        const float side = goal == left ? -1.0f : 1.0f;
        EXPECT_NEAR(goal->Width(), 16, 1e-3f);
        EXPECT_NEAR(goal->Height(), 5.4f, 1e-3f);
        EXPECT_LT(glm::distance(goal->Forward(), Vec3(-side, 0, 0)), 1e-4f);
        EXPECT_LT(glm::distance(goal->Right(), Vec3(0, 0, side)), 1e-4f);
        EXPECT_TRUE(goal->IsGoalX({side * 99.5f, 0, 0}));
        EXPECT_FALSE(goal->IsGoalX({side * 99.5f, 0, 0}, false));
        Vec3 fixed;
        EXPECT_TRUE(goal->IsGoalX({side * 103, 1, 2}, false, fixed));
        EXPECT_LT(glm::distance(fixed, Vec3(side * 100, 1, 2)), 1e-3f);
        EXPECT_LT(
            glm::distance(*goal->IntersectX({side * 90, 0, 0}, {side * 110, 0, 4}, 0, false), Vec3(side * 100, 0, 2)),
            1e-3f);
        EXPECT_NEAR(goal->GetCorner(0).x, side * 99.12f, 1e-3f);
        EXPECT_NEAR(goal->GetCorner(3).y, 5.5f, 1e-3f);
        EXPECT_NEAR(goal->LineIntersection({0, 0, 0}, {side, 0, 0})->x, side * 99.12f, 1e-3f);
        EXPECT_NEAR(goal->BrankarSpot().x, side * 95, 1e-3f);
        EXPECT_NEAR(goal->BrankarAngle(), side < 0 ? 90 : 270, 1e-2f);
        EXPECT_NEAR(goal->GetGkReactionRange(), 64, 1e-3f);
    }
}

TEST_F(BrankaTest, ReportsRelevantKicksToItsKeeper) {
    struct Case {
        Vec3 from, way;
        float power;
        size_t reported;
    };
    for (const Case& c : std::initializer_list<Case>{{{70, 0.43f, 0}, {1, 0, 0}, 0.5f, 1},
                                                     {{70, 0.43f, 0}, {-1, 0, 0}, 0.5f, 0},
                                                     {{70, 0.43f, 0}, {0, 0, 1}, 0.5f, 0}}) {
        Shots().clear();
        Put(c.from);
        ball->AngleShoot(8, c.power, c.way);
        EXPECT_EQ(Shots().size(), c.reported);
    }
    Shots().clear();
    ball->AnglePass(0, 0, kRight);  // too slow in open play
    EXPECT_EQ(Shots().size(), 0u);
    match.setPiece = {.kind = SetPiece::Penalty, .isForHumanTeam = false};
    ball->AnglePass(0, 0, kRight);
    EXPECT_EQ(Shots().size(), 1u);
}

TEST_F(BrankaTest, PredictsTheActualFlight) {
    Put({75, 0.43f, -6});
    ball->AngleShoot(9, 0.6f, Normalized(Vec3(1, 0, 0.3f)));
    ASSERT_EQ(Shots().size(), 1u);
    const ShotPrediction shot = Shots().front();
    EXPECT_TRUE(shot.cezBranu);
    EXPECT_TRUE(shot.isGoal);
    EXPECT_FALSE(shot.isPrepare);
    float time = 0, nearest = 100;
    for (; ball->Position().x < 99.12f && time < 3; time += 1.0f / 60) {
        world.RunFrame();
        nearest = std::min(nearest, glm::distance(ball->Position(), shot.point));
    }
    EXPECT_LT(nearest, 0.5f);
    EXPECT_NEAR(time, shot.timeToGoal, 0.05f);
    EXPECT_LT(glm::distance(right->GetClosestTrajectoryPoint(shot.point)->position, shot.point), 0.5f);
}

TEST_F(BrankaTest, TableMatchesSimulatedPasses) {
    // The x and power of passes. The last one doesn't reach the goal.
    const std::pair<float, float> passes[] = {{60, 0.35f}, {60, 0.9f}, {10, 0.15f}};
    for (const auto& [x, power] : passes) {
        Put({x, 0.43f, -10});
        ball->AnglePass(12, power, Normalized(Vec3(1, 0, 0.2f)));
        const Vec3 from = ball->Position(), velocity = ball->Movement()->Velocity();
        const auto simulated = right->PredictTrajectory(from, velocity, KickType::Pass);
        const auto read = right->PredictTrajectoryByData(from, velocity, 12, power);
        EXPECT_EQ(read.cezBranu, power > 0.2f) << power;
        EXPECT_EQ(read.cezBranu, simulated.cezBranu) << power;
        EXPECT_EQ(read.isGoal, simulated.isGoal) << power;
        EXPECT_LT(glm::distance(read.hitPosition, simulated.hitPosition), 2) << power;
        EXPECT_NEAR(read.time, simulated.time, 0.1f * simulated.time) << power;
    }
}

TEST_F(BrankaTest, PredictsTheGoalLineWithoutAKeeper) {
    right->SetBrankar(nullptr);
    const Vec3 from{80, 0.43f, 0};
    const auto inside = right->PredictTrajectory(from, {35, 5, 0}, KickType::Shot);
    EXPECT_TRUE(inside.isGoal);
    EXPECT_NEAR(inside.hitPosition.x, 99, 0.6f);
    const auto wide = right->PredictTrajectory(from, {35, 5, 18}, KickType::Shot);
    EXPECT_TRUE(wide.cezBranu);
    EXPECT_FALSE(wide.isGoal);
    EXPECT_FALSE(right->PredictTrajectory(from, {3, 0, 0}, KickType::Shot).cezBranu);
    const Vec3 farAway{-90, 0.43f, 0};
    right->PredictTrajectory(farAway, {30, 25, 0}, KickType::Pass);
    EXPECT_GT(right->GetClosestTrajectoryPoint(farAway)->time, 5) << "only the end of a long trajectory is kept";
}

TEST_F(BrankaTest, AnnouncedShotsAreReportedUnlessTheRealShotComesFirst) {
    Put({75, 0.43f, 0});
    const Vec3 target{100, 1, 0};
    ball->PrepareAngleShoot(target, 0.6f, 0.15f);  // too short to be noticed
    Run(0.5f);
    EXPECT_EQ(Shots().size(), 0u);

    ball->PrepareAngleShoot(target, 0.6f, 0.3f);
    ball->PrepareAngleShoot(target, 0.6f, 0.3f);
    Run(0.1f);
    EXPECT_EQ(Shots().size(), 0u);
    Run(0.15f);
    ASSERT_EQ(Shots().size(), 1u);
    EXPECT_TRUE(Shots().front().isPrepare);

    Shots().clear();
    ball->PrepareAngleShoot(target, 0.6f, 0.3f);
    ball->AngleShoot(target, 0.6f);
    Run(0.5f);
    ASSERT_EQ(Shots().size(), 1u);
    EXPECT_FALSE(Shots().front().isPrepare);
}

TEST_F(BrankaTest, ReportsTheBallInHisAreaToTheKeeper) {
    FakeController& controller = Controls(*keeper);
    Put({80, 0.43f, 20});
    EXPECT_EQ(controller.targets, 1);
    Put({0, 0.43f, 20});
    EXPECT_EQ(controller.targets, 0);
    AddPlayer({0, 0, 0}, match.home).GiveBall(ball);
    EXPECT_EQ(controller.ownerChanges, 1);
    right->SetPenaltyNotify(false);
    Put({80, 0.43f, 20});
    EXPECT_EQ(controller.targets, 0);
}

}  // namespace

}  // namespace Corvane::KeldarFootball
