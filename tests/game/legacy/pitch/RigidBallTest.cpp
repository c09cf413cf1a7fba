#include <gtest/gtest.h>

#include "engine/content/Content.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/PitchLayers.h"

namespace Corvane::KeldarFootball {

namespace {

/// The ball of the first generation, with or without a surface below it.
class RigidBallTest : public testing::Test {
protected:
    RigidBallTest() { BallMovement::BallStopped.Subscribe<&RigidBallTest::Count>(this); }
    ~RigidBallTest() override { BallMovement::BallStopped.Unsubscribe(this); }
    void Count() { ++stops; }

    void AddFloor(std::string_view layer, float height) {
        Object& floor = world.Create("Floor");
        floor.SetLayer(Layers::IndexOf(layer));
        auto& box = floor.Add<Collider>();
        box.SetCenter({0, height - 1, 0});
        box.SetSize({400, 2, 400});
    }
    void Run(float seconds) {
        for (int i = 0; i < int(seconds * 60); ++i) world.RunFrame();
    }

    World world;
    Content& content = world.GetService<Content>();
    BallController* ball = world.Spawn("legacy/ball")->Get<BallController>();
    int stops = 0;
};

TEST_F(RigidBallTest, FliesBouncesAndComesToRest) {
    AddFloor(PitchLayers::Ground, 0);
    for (const Vec3 way : {kRight, kForward}) {
        stops = 0;
        const Vec3 from = ball->Position();
        ball->AnglePass(30, 0.2f, way);
        int bounces = 0;
        float peak = 0, last = 0;
        bool falls = false;
        for (int i = 0; i < 40 * 60 && !stops; ++i) {
            world.RunFrame();
            const float height = ball->Position().y;
            bounces += falls && height > last + 0.01f;
            falls = height < last;
            last = height;
            peak = std::max(peak, height);
        }
        EXPECT_GT(peak, 1.5f);
        EXPECT_GE(bounces, 2);
        EXPECT_EQ(stops, 1);
        EXPECT_FALSE(ball->IsMoving());
        EXPECT_NEAR(ball->Position().y, Core::BallZeroY, 0.05f);
        EXPECT_GT(glm::dot(ball->Position() - from, way), 10) << "and the next kick begins there";
    }
}

TEST_F(RigidBallTest, GravityIsScaledByItsMassInEveryKick) {
    auto& physics = world.GetService<Physics>();
    const float usual = physics.Gravity().y;
    ball->GetObject().Get<Body>()->SetMass(2);
    for (int kick = 0; kick < 2; ++kick) {
        ball->AnglePass(30, 0.2f, kRight);
        Run(0.1f);
        EXPECT_FLOAT_EQ(physics.Gravity().y, 2 * usual);
        EXPECT_GT(ball->Movement()->Velocity().x, 5) << "but it flies as fast";
    }
    ball->GetObject().Destroy();
    world.RunFrame();
    EXPECT_FLOAT_EQ(physics.Gravity().y, usual);
}

TEST_F(RigidBallTest, IsStillInPlayOnTopOfAGoal) {
    AddFloor(PitchLayers::GoalFrame, 5);
    ball->PlaceAt({0, 6, 0});
    ball->AnglePass(0, 0, kRight);
    Run(30);
    EXPECT_TRUE(ball->GetObject().Get<Body>()->IsAsleep());
    EXPECT_TRUE(ball->IsMoving());
    EXPECT_EQ(stops, 0);
}

TEST_F(RigidBallTest, ReturnsWhenItFallsOutOfTheWorld) {
    ball->AnglePass(10, 0.2f, kRight);
    Run(5);
    EXPECT_EQ(stops, 1);
    EXPECT_FALSE(ball->IsMoving());
    EXPECT_FLOAT_EQ(ball->Position().y, Core::BallZeroY);
}

TEST_F(RigidBallTest, FollowsAFootUntilItIsReleased) {
    AddFloor(PitchLayers::Ground, 0);
    Object& foot = world.Create("Foot");
    foot.SetPosition({3, 2, 0});
    ball->AnglePass(30, 0.2f, kRight);
    Run(0.1f);
    ball->Stop();
    ball->SetParent(&foot);
    foot.SetPosition({5, 2, 0});
    Run(0.5f);
    EXPECT_LT(glm::distance(ball->Position(), foot.Position()), 1e-3f);
    ball->SetParent(nullptr);
    Run(1);
    EXPECT_LT(ball->Position().y, 1.5f) << "it falls";
}

}  // namespace

}  // namespace Corvane::KeldarFootball
