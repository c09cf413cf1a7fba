#include "engine/base/Format.h"
#include "tests/engine/AllocationCounter.h"
#include "tests/engine/physics/PhysicsFixture.h"

namespace Corvane::Engine {
namespace {

class QueryTest : public PhysicsFixture {
protected:
    /// Names and distances, such as "box 3.0 ball 5.5 ".
    std::string Sweep(Ray ray, float radius, float length, size_t buffer = 8,
                      TriggerFilter triggers = TriggerFilter::Include) {
        std::vector<Hit> hits(buffer);
        const int count = physics.SphereCast(ray, radius, length, Layers::kAll, triggers, hits);
        std::string text;
        for (const Hit& hit : std::span(hits).first(size_t(count))) {
            text += Format("{0} {1:0.0} ", hit.collider->GetObject().Name(), hit.distance);
        }
        return text;
    }
};

TEST_F(QueryTest, SweepsHitEveryShapeAtTheRightDistance) {
    const float root = std::sqrt(0.5f);
    Box("box", {10, 0, 0}, {2, 4, 2});
    Box("turned", {20, 0, 0}, {2, 2, 2}).GetObject().SetRotation(YawRotation(45));
    Sphere("sphere", {30, 0, 0}, 1);
    Capsule("upright", {40, 0, 0}, 1, 6);
    Capsule("lying", {50, 0, 0}, 1, 6, 0);
    const struct {
        const char* name;
        Vec3 from, direction;
        float radius, distance;
        Vec3 normal;
    } cases[] = {
        {"box", {10, 0, -10}, kForward, 0, 9, -kForward},
        {"box", {10, 0, -10}, kForward, 0.5f, 8.5f, -kForward},
        {"box", {11 + 0.5f * root, 0, -10}, kForward, 0.5f, 9 - 0.5f * root, {root, 0, -root}},  // hits the edge
        {"box", {10, 9, 0}, -kUp, 1, 6, kUp},
        {"turned", {20, 0, -10}, kForward, 0.5f, 9.5f - std::sqrt(2.0f), -kForward},
        {"turned", {20.5f, 0, -10}, kForward, 0, 10.5f - std::sqrt(2.0f), {root, 0, -root}},
        {"sphere", {30, 0, -200}, kForward, 0.5f, 198.5f, -kForward},
        {"sphere", {31.0f, 0, -10}, kForward, 0.5f, 10 - std::sqrt(1.25f), {1 / 1.5f, 0, -std::sqrt(1.25f) / 1.5f}},
        {"upright", {40, 2.9f, -10}, kForward, 0, 10 - std::sqrt(0.19f), {0, 0.9f, -std::sqrt(0.19f)}},
        {"upright", {40, 9, 0}, -kUp, 0.5f, 5.5f, kUp},
        {"lying", {52, 0, -10}, kForward, 0.5f, 8.5f, -kForward},
    };
    for (const auto& [name, from, direction, radius, distance, normal] : cases) {
        Hit hit;
        ASSERT_EQ(physics.SphereCast({from, direction}, radius, 300, Layers::kAll, TriggerFilter::Ignore, {&hit, 1}), 1)
            << name;
        EXPECT_EQ(hit.collider->GetObject().Name(), name);
        EXPECT_NEAR(hit.distance, distance, 2e-3f) << name;
        EXPECT_LT(glm::distance(hit.normal, normal), 0.02f) << name << " " << hit.normal.x << " " << hit.normal.z;
        EXPECT_LT(glm::distance(hit.point + hit.normal * radius, from + direction * hit.distance), 5e-3f) << name;
    }
    EXPECT_EQ(Sweep({{31.51f, 0, -10}, kForward}, 0.5f, 100), "") << "passes close to the sphere";
    EXPECT_EQ(Sweep({{30, 0, -10}, kForward}, 0.5f, 8.4f), "") << "ends before the sphere";
}

TEST_F(QueryTest, SmallBuffersKeepTheNearestHitAhead) {
    Sphere("small", {0, 0, 0}, 2);
    Sphere("big", {0, 0, 0}, 3);
    Sphere("near", {10, 0, 0}, 1);
    Sphere("far", {20, 0, 0}, 1).SetTrigger(true);
    const Ray ray{{0, 0, 0}, kRight};
    EXPECT_EQ(Sweep(ray, 1, 100), "big 0.0 small 0.0 near 8.0 far 18.0 ");
    EXPECT_EQ(Sweep(ray, 1, 100, 3), "big 0.0 small 0.0 near 8.0 ");
    EXPECT_EQ(Sweep(ray, 1, 100, 2), "big 0.0 near 8.0 ");
    EXPECT_EQ(Sweep(ray, 1, 100, 1), "near 8.0 ");
    EXPECT_EQ(Sweep(ray, 1, 5, 1), "big 0.0 ");
    EXPECT_EQ(Sweep(ray, 1, 100, 0), "");
    EXPECT_EQ(Sweep({{14, 0, 0}, kRight}, 1, 100, 8, TriggerFilter::Ignore), "");
}

TEST_F(QueryTest, TouchingShapesAreHitOnlyWhenMovingIntoThem) {
    Box("wall", {5, 0, 0}, {2, 10, 10});
    Hit hit;
    const auto sweep = [&](Vec3 direction) {
        return physics.SphereCast({{3, 0, 0}, direction}, 1, 1, Layers::kAll, TriggerFilter::Ignore, {&hit, 1});
    };
    EXPECT_EQ(sweep(-kRight), 0);
    EXPECT_EQ(sweep(kForward), 0);
    ASSERT_EQ(sweep(Normalized({1, 0, 1})), 1);
    EXPECT_GT(hit.distance, 0);
}

TEST_F(QueryTest, ChangesApplyToTheNextQuery) {
    Object& parent = world.Create("parent");
    Collider& collider = Box("box", {10, 0, 0}, {2, 2, 2}, &parent);
    const Ray ray{{0, 0, 0}, kRight};
    const auto expect = [&](const char* hits, auto change) {
        change();
        EXPECT_EQ(Sweep(ray, 0, 100), hits);
    };
    expect("box 9.0 ", [] {});
    expect("box 8.0 ", [&] { collider.SetCenter({-1, 0, 0}); });
    expect("box 7.0 ", [&] { collider.SetSize({4, 2, 2}); });
    expect("box 12.0 ", [&] { parent.SetPosition({5, 0, 0}); });
    expect("box 19.0 ", [&] { parent.SetLocalScale(Vec3(2)); });  // 5 + 2 * 10 minus 2 * 3
    expect("", [&] { parent.SetLocalRotation(YawRotation(90)); });
    expect("box 7.0 ", [&] {
        collider.GetObject().SetParent(nullptr),
            collider.GetObject().SetPositionAndRotation({10, 0, 0}, Quat(1, 0, 0, 0)),
            collider.GetObject().SetLocalScale(kOne);
    });
    expect("", [&] { collider.SetEnabled(false); });
    expect("box 7.0 ", [&] { collider.SetEnabled(true); });
    EXPECT_EQ(collider.WorldBounds().min, Vec3(7, -1, -1));
    EXPECT_EQ(collider.ClosestPoint({0, 5, 0}), Vec3(7, 1, 0));

    collider.GetObject().SetLayer(Layers::IndexOf("Elsewhere"));
    Hit hit;
    EXPECT_FALSE(physics.Raycast(ray, 100, ~Layers::Mask({"Elsewhere"}), hit));
    EXPECT_TRUE(physics.Raycast(ray, 100, Layers::Mask({"Elsewhere"}), hit));
}

TEST_F(QueryTest, QueriesAndStepsDoNotAllocate) {
    for (int i = 0; i < 20; ++i) Sphere("trigger", {float(i), 0, 0}, 1).SetTrigger(true);
    Body& runner = AddBody(Capsule("runner", {-5, 0, 0}, 0.5f, 2), BodyKind::Kinematic);
    const auto step = [&](int i) {
        runner.MoveTo({float(i % 20), 0, 0});
        Run(1);
        Hit hits[4];
        physics.SphereCast({{-5, 0, 0}, kRight}, 0.5f, 100, Layers::kAll, TriggerFilter::Include, hits);
    };
    for (int i = 0; i < 60; ++i) step(i);
    allocations = 0;
    for (int i = 0; i < 60; ++i) step(i);
    EXPECT_EQ(allocations, 0);
}

}  // namespace
}  // namespace Corvane::Engine
