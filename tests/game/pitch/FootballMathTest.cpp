#include <gtest/gtest.h>

#include "game/pitch/flight/Bezier.h"
#include "game/pitch/flight/FootballMath.h"

using namespace Corvane::KeldarFootball;
namespace Math = Corvane::KeldarFootball::FootballMath;

namespace {

void ExpectNear(Vec3 a, Vec3 b, float tolerance = 1e-3f) {
    EXPECT_LT(glm::distance(a, b), tolerance) << a.x << " " << a.y << " " << a.z;
}

TEST(FootballMathTest, Lines) {
    ExpectNear(*Math::LinePlaneIntersection({0, 0, 0}, {3, 0, 3}, {1, 0, 0}, {6, 0, 0}), {6, 0, 6});
    EXPECT_FALSE(Math::LinePlaneIntersection({0, 0, 0}, {0, 0, 1}, {1, 0, 0}, {6, 0, 0}));
    ExpectNear(*Math::LineLineIntersection({0, 0, 0}, {2, 0, 0}, {5, 0, 5}, {0, 0, 3}), {5, 0, 0});
    EXPECT_FALSE(Math::LineLineIntersection({0, 0, 0}, {1, 0, 0}, {0, 0, 1}, {1, 0, 0}));
    EXPECT_FALSE(Math::LineLineIntersection({0, 0, 0}, {1, 0, 0}, {5, 1, 5}, {0, 0, 1}));
    ExpectNear(Math::ClosestPointOnLine({7, 0, 3}, {0, 0, 0}, {1, 0, 0}), {7, 0, 0});
    const auto closest = Math::ClosestPointsOnTwoLines({0, 0, 0}, {1, 0, 0}, {4, 2, 1}, {0, 0, 1});
    ExpectNear(closest->first, {4, 0, 0});
    ExpectNear(closest->second, {4, 2, 0});
    EXPECT_FALSE(Math::GetClosestPointOnFiniteLine({5, 0, 0.9f}, {0, 0, 0}, {10, 0, 0}));
    ExpectNear(*Math::GetClosestPointOnFiniteLine({15, 0, 3}, {0, 0, 0}, {10, 0, 0}), {10, 0, 0});
}

TEST(FootballMathTest, OffsetsHaveADistanceAheadAndAside) {
    const auto off = Math::OffsetFromRay({7, 0, 3}, {10, 0, 1}, {-1, 0, 0});
    EXPECT_FLOAT_EQ(off.distanceAlongRay, 3);
    EXPECT_FLOAT_EQ(off.distanceFromRay, 2);
    EXPECT_LT(Math::OffsetFromRay({12, 0, 1}, {10, 0, 1}, {-1, 0, 0}).distanceAlongRay, 0) << "the point is behind";
}

TEST(FootballMathTest, Circles) {
    const auto points = Math::CircleCircleIntersection({0, 0}, 5, {8, 0}, 5);
    ASSERT_TRUE(points);
    EXPECT_NEAR(points->first.x, 4, 1e-4f);
    EXPECT_NEAR(std::abs(points->first.y), 3, 1e-4f);
    EXPECT_FALSE(Math::CircleCircleIntersection({0, 0}, 1, {8, 0}, 1));
    const auto cut = Math::LineCircleIntersection({0, 0}, 5, {-10, 1, 3}, {10, 1, 3});
    ASSERT_TRUE(cut);
    ExpectNear(cut->first, {4, 0, 3});
    ExpectNear(cut->second, {-4, 0, 3});
    EXPECT_FALSE(Math::LineCircleIntersection({0, 0}, 5, {-10, 0, 6}, {10, 0, 6}));
}

TEST(FootballMathTest, InterceptCourseMeetsItsTarget) {
    const Vec3 target{20, 0, 0}, speed{0, 0, 6};
    const auto course = Math::CalculateInterceptCourse(target, speed, {0, 0, 0}, 10);
    ASSERT_TRUE(course);
    const Vec3 heading = Normalized(*course) * 10.0f;
    const float time = target.x / heading.x;
    ExpectNear(heading * time, target + speed * time, 0.01f);
    EXPECT_FALSE(Math::CalculateInterceptCourse(target, {8, 0, 6}, {0, 0, 0}, 2));
}

TEST(FootballMathTest, FindsCrossingsInOneDirectionOnly) {
    ExpectNear(Math::PriesecnikY({0, 2, 0}, {4, 0, 0}, 1), {2, 1, 0});
    ExpectNear(Math::PriesecnikY({0, 2, 0}, {4, 3, 0}, 1), {4, 3, 0});
    ExpectNear(Math::PriesecnikY({0, 0, 0}, {4, 3, 0}, 1), {0, 0, 0});
    ExpectNear(*Math::PriesecnikX({2, 0, 0}, {0, 4, 0}, 1), {1, 2, 0});
    EXPECT_FALSE(Math::PriesecnikX({0, 0, 0}, {2, 4, 0}, 1));
}

TEST(FootballMathTest, AppliesGravityAfterDrag) {
    ExpectNear(Math::PhysicsStep({4, 0, 0}, -10, 0, 0.1f, true), {4, -1, 0});
    ExpectNear(Math::PhysicsStep({4, 0, 0}, 0, 10, 0.1f, false), {0, 0, 0});
    EXPECT_LT(Math::PhysicsStep({40, 0, 0}, 0, 0.25f, 0.1f, true).x, 40);
    ExpectNear(Math::QDrag(kZero, 1, 1), kZero);
}

TEST(FootballMathTest, FindsTheKickThatLandsAtATarget) {
    const BallPhysicsProperties ball;
    for (const Vec3 target : {Vec3(40, 0, 0), Vec3(-30, 0, 20), Vec3(5, 0, -70)}) {
        for (const float elevation : {12.0f, 30.0f, 45.0f}) {
            const Vec3 from{0, 0.43f, 0};
            const Vec3 velocity = Math::NajdiVelocity(from, target, elevation, ball);
            EXPECT_LT(glm::distance(Math::KamDopadne(from, velocity, ball).position, target),
                      glm::length(target) * 0.04f);
            EXPECT_NEAR(AngleBetween(velocity, Flat(velocity)), elevation, 0.1f);
        }
    }
    EXPECT_EQ(Math::NajdiVelocity(kZero, kZero, 30, ball), kZero);
    EXPECT_EQ(Math::DajSem({0, 1, 0}, {10, 1, 0}, 0, ball), kZero);
}

TEST(BezierTest, CurvesFromStartToEnd) {
    const Vec3 start{0, 0, 0}, end{0, 0, 8};
    Vec3 control1, control2;
    Bezier::SetBezierControlPoints(start, end, control1, control2);
    ExpectNear(control1, {0, 2, 4});
    ExpectNear(control2, {0, 2, 8});
    ExpectNear(Bezier::GetPoint(start, control1, control2, end, 0), start);
    ExpectNear(Bezier::GetPoint(start, control1, control2, end, 0.5f), {0, 1.5f, 5.5f});
    ExpectNear(Bezier::GetPoint(start, control1, control2, end, 1), end);
    Bezier::SetBezierControlPoints(end, end, control1, control2);
    ExpectNear(control1, end);
}

}  // namespace
