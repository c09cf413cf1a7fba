#include "tests/engine/physics/PhysicsFixture.h"

namespace Corvane::Engine {
namespace {

class BodyTest : public PhysicsFixture {
protected:
    Body& Stone(Vec3 position, Object* parent = nullptr) { return AddBody(Box("stone", position, kOne, parent)); }
};

TEST_F(BodyTest, SleepsAtRestUntilSomethingHappens) {
    Collider& floor = Box("floor", {0, -1, 0}, {50, 2, 50});
    Body& stone = Stone({0, 4, 0});
    Run(30);
    EXPECT_NEAR(stone.Velocity().y, -9.81f * 0.5f, 0.1f);
    EXPECT_LT(RunUntilAsleep({&stone}), 150);
    EXPECT_NEAR(stone.GetObject().Position().y, 0.5f, 0.02f);
    stone.AddImpulse({3, 0, 0});
    EXPECT_FALSE(stone.IsAsleep());
    RunUntilAsleep({&stone});
    EXPECT_GT(stone.GetObject().Position().x, 0.2f);
    floor.SetEnabled(false);
    Run(30);
    EXPECT_LT(stone.GetObject().Position().y, -0.5f) << "nothing supports it any more";
}

TEST_F(BodyTest, PilesFallAsleepSoonAfterAHit) {
    Box("floor", {0, -1, 0}, {100, 2, 100});
    std::vector<Body*> pile;
    for (int row = 0; row < 4; ++row) {
        for (int i = 0; i < 4 - row; ++i) {
            pile.push_back(
                &AddBody(Box("box", {float(i) * 2.1f + float(row) * 1.05f, 1 + float(row) * 2, 0}, Vec3(2))));
        }
    }
    for (int i = 0; i < 10; ++i) {
        pile.push_back(&AddBody(Capsule("pin", {20 + float(i % 4) * 2, 1.5f, float(i / 4) * 2}, 0.5f, 3)));
    }
    EXPECT_LT(RunUntilAsleep(pile), 60);
    for (const float strength : {5.0f, 10.0f}) {
        pile[5]->AddImpulse({0, 0, strength}, pile[5]->GetObject().Position() + kUp * 0.5f);
        pile[12]->AddImpulse({strength, 0, strength / 5}, pile[12]->GetObject().Position() + kUp * 0.5f);
        const float seconds = float(RunUntilAsleep(pile)) / 60;
        EXPECT_GT(seconds, 0.5f);
        EXPECT_LT(seconds, 2.5f);
    }
}

TEST_F(BodyTest, ObjectAndBodyStayInSync) {
    Object& parent = world.Create("parent");
    parent.SetPositionAndRotation({100, 0, 0}, YawRotation(90));
    Body& stone = Stone({100, 10, 0}, &parent);
    stone.GetObject().Get<Collider>()->SetCenter({0, 2, 0});
    Run(30);
    Vec3 place = stone.GetObject().Position();
    EXPECT_NEAR(place.x, 100, 1e-3f);
    EXPECT_NEAR(place.y, 10 - 9.81f * 0.125f, 0.15f);
    stone.GetObject().SetPosition({50, 20, 3});
    stone.SetVelocity(kZero);
    Run(1);
    place = stone.GetObject().Position();
    EXPECT_LT(glm::distance(place, Vec3(50, 20, 3)), 0.02f);
    stone.SetGravityEnabled(false);
    stone.SetVelocity(kZero);
    RunUntilAsleep({&stone});
    parent.SetPosition({0, 0, 0});
    Run(1);
    EXPECT_LT(glm::distance(stone.GetObject().Position(), place - Vec3(100, 0, 0)), 0.02f);
}

TEST_F(BodyTest, MovesOnlyAlongItsFreeAxes) {
    physics.SetGravity(kZero);
    Body& stone = Stone({0, 0, 0});
    stone.SetFreeAxes({1, 0, 1}, {0, 1, 0});
    stone.AddImpulse({1, 1, 0}, {0.3f, 0.5f, 0.5f});
    Run(30);
    const Object& object = stone.GetObject();
    EXPECT_NEAR(object.Position().x, 0.5f, 0.03f);
    EXPECT_EQ(object.Position().y, 0);
    EXPECT_NEAR(object.Up().y, 1, 1e-4f);
    EXPECT_GT(stone.AngularVelocity().y, 0.1f);

    Body& gate = Stone({5, 0, 0});
    gate.SetFreeAxes(kZero, {0, 1, 0});
    gate.AddImpulse({0, 0, 1}, {5.5f, 0, 0});
    Run(10);
    EXPECT_EQ(gate.GetObject().Position(), Vec3(5, 0, 0));
    EXPECT_LT(gate.AngularVelocity().y, -1);
}

TEST_F(BodyTest, BoxesFallFromTheirEdge) {
    Box("floor", {0, -1, 0}, {50, 2, 50});
    Body& stone = Stone({0, 0.71f, 0});
    stone.GetObject().SetRotation(FromEuler({0, 0, 36}));
    RunUntilAsleep({&stone});
    EXPECT_NEAR(stone.GetObject().Position().y, 0.5f, 0.02f);
}

TEST_F(BodyTest, DragReducesTheSpeed) {
    physics.SetGravity(kZero);
    Body& stone = Stone({0, 0, 0});
    stone.SetMass(4);
    stone.SetDrag(2);
    stone.AddImpulse({40, 0, 0});
    EXPECT_NEAR(stone.Velocity().x, 10, 1e-4f);
    Run(10);
    EXPECT_NEAR(stone.Velocity().x, 10 * std::pow(1 - 2 * 0.0166f, 10.0f), 0.01f);
}

TEST_F(BodyTest, ImpulsesBesideTheCentreTurnTheBody) {
    physics.SetGravity(kZero);
    Body& stone = Stone({5, 0, 0});
    stone.SetMass(2);
    stone.AddImpulse({0, 0, 2}, {5.5f, 0, 0});
    EXPECT_LT(glm::distance(stone.Velocity(), Vec3(0, 0, 1)), 1e-4f);
    // A cube with mass 2 and edge 1 has a moment of inertia of 1/3, and the lever arm is 1/2.
    EXPECT_LT(glm::distance(stone.AngularVelocity(), Vec3(0, -3, 0)), 0.05f);
}

TEST_F(BodyTest, BlastsFadeWithDistance) {
    physics.SetGravity(kZero);
    Body& near = Stone({2, 0, 0});
    Body& far = Stone({-8, 0, 0});
    Body& beyond = Stone({0, 0, 11});
    for (Body* body : {&near, &far, &beyond}) body->AddExplosionImpulse(10, kZero, 10);
    EXPECT_NEAR(near.Velocity().x, 10 * 0.85f, 0.01f);
    EXPECT_NEAR(far.Velocity().x, -10 * 0.25f, 0.01f);
    EXPECT_EQ(beyond.Velocity(), kZero);
    near.SetVelocity(kZero);
    near.AddExplosionImpulse(10, kZero, 10, 2);
    EXPECT_NEAR(near.Velocity().y, near.Velocity().x, 0.01f) << "as if from below";
}

TEST_F(BodyTest, BlastsReachBodiesWhoseColliderWasJustDestroyed) {
    physics.SetGravity(kZero);
    Body& stone = Stone({2, 0, 0});
    Object& part = Box("part", {3, 0, 0}, kOne, &stone.GetObject()).GetObject();
    Run(1);
    part.Destroy();
    world.clock.timeScale = 0;  // the part is deleted, but there is no physics step
    Run(1);
    stone.AddExplosionImpulse(10, kZero, 10);
    EXPECT_NEAR(stone.Velocity().x, 8.5f, 0.01f);
}

TEST_F(BodyTest, KinematicBodiesStayInPlaceUntilReleased) {
    Body& dummy = Stone({0, 5, 0});
    dummy.SetKind(BodyKind::Kinematic);
    dummy.AddImpulse({5, 0, 0});
    Run(10);
    EXPECT_EQ(dummy.GetObject().Position(), Vec3(0, 5, 0));
    EXPECT_TRUE(dummy.IsAsleep());
    dummy.SetVelocity({3, 0, 0});
    dummy.SetKind(BodyKind::Dynamic);
    EXPECT_FALSE(dummy.IsAsleep());
    Run(10);
    EXPECT_NEAR(dummy.GetObject().Position().x, 0.5f, 0.02f);
    EXPECT_LT(dummy.GetObject().Position().y, 5);
}

TEST_F(BodyTest, KeepsItsSpeedWhenReleased) {
    physics.SetGravity(kZero);
    Body& dummy = AddBody(Box("dummy", kZero, kOne), BodyKind::Kinematic);
    const auto slide = [&] {
        dummy.SetKind(BodyKind::Kinematic);
        for (int i = 0; i < 10; ++i) {
            dummy.MoveTo(dummy.GetObject().Position() + Vec3(0.1f, 0, 0));
            Run(1);
        }
    };
    slide();
    dummy.SetKind(BodyKind::Dynamic);
    Run(10);
    EXPECT_NEAR(dummy.Velocity().x, 0.1f / world.clock.fixedDeltaTime, 0.5f);
    slide();
    dummy.SetVelocity({0, 0, 4});
    dummy.SetKind(BodyKind::Dynamic);
    Run(10);
    EXPECT_LT(glm::distance(dummy.Velocity(), Vec3(0, 0, 4)), 0.01f);
}

TEST_F(BodyTest, KinematicBodiesPushWhileTheyMove) {
    Box("floor", {0, -1, 0}, {100, 2, 100});
    Body& stone = Stone({3, 0.5f, 0});
    Body& pusher = AddBody(Box("pusher", {0, 0.5f, 0}, kOne), BodyKind::Kinematic);
    RunUntilAsleep({&stone});
    for (int i = 1; i <= 50; ++i) {
        pusher.MoveTo({float(i) * 0.1f, 0.5f, 0});
        Run(1);
    }
    EXPECT_GT(stone.GetObject().Position().x, 5.9f);
    EXPECT_NEAR(stone.Velocity().x, 6, 1);
    EXPECT_LT(RunUntilAsleep({&stone}), 120);
    const Vec3 rest = stone.GetObject().Position();
    pusher.GetObject().SetPosition(rest - Vec3(0.98f, 0, 0));
    Run(60);
    EXPECT_LT(glm::distance(stone.GetObject().Position(), rest), 0.1f)
        << "a body that is placed there does not keep pushing";
}

TEST_F(BodyTest, FastBodiesDoNotPassThroughWalls) {
    Box("wall", {10, 0, 0}, {0.2f, 10, 10});
    Body& stone = AddBody(Sphere("stone", {0, 0, 0}, 0.4f));
    stone.SetVelocity({150, 0, 0});
    Run(20);
    EXPECT_LT(stone.GetObject().Position().x, 10);
}

TEST(PhysicsRuns, AreReproducible) {
    const auto run = [] {
        World world;
        Object& floor = world.Create("floor");
        floor.SetPosition({0, -1, 0});
        floor.Add<Collider>().SetSize({100, 2, 100});
        std::vector<Object*> objects;
        for (int i = 0; i < 30; ++i) {
            objects.push_back(&world.Create("box"));
            objects.back()->SetPosition({float(i % 3) * 0.6f, float(i) * 1.1f, float(i % 5) * 0.3f});
            objects.back()->Add<Collider>();
            objects.back()->Add<Body>();
        }
        for (int i = 0; i < 300; ++i) world.RunFrame();
        std::vector<Vec3> places;
        for (const Object* object : objects) places.push_back(object->Position());
        return places;
    };
    EXPECT_EQ(run(), run());
}

}  // namespace
}  // namespace Corvane::Engine
