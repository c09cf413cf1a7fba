#include <gtest/gtest.h>

#include "engine/base/Random.h"
#include "engine/physics/RoundedBox.h"

namespace Corvane::Engine {
namespace {

/// Projects a point from one shape to the other and back until the distance gets no shorter. Slow, but hard to get
/// wrong.
float SlowDistance(const RoundedBox& first, const RoundedBox& second) {
    const auto nearest = [](const RoundedBox& box, glm::dvec3 point) {
        const glm::dmat3 axes(box.axes);
        const glm::dvec3 half(box.halfExtents), center(box.center);
        return center + axes * glm::clamp((point - center) * axes, -half, half);
    };
    glm::dvec3 point(first.center), other;
    for (int i = 0; i < 3000; ++i) {
        other = nearest(second, point);
        const glm::dvec3 next = nearest(first, other);
        if (glm::distance(point, next) < 1e-9) break;
        point = next;
    }
    return float(glm::distance(point, other)) - first.radius - second.radius;
}

class RoundedBoxTest : public testing::Test {
protected:
    float Between(float low, float high) { return random.Range(low, high); }
    Vec3 Point(float size) { return {Between(-size, size), Between(-size, size), Between(-size, size)}; }
    RoundedBox AnyShape(int kind, Vec3 near) {
        RoundedBox shape{.center = near + Point(6)};
        shape.axes = glm::mat3_cast(FromEuler(Point(180)));
        if (kind != 2) shape.radius = Between(0.1f, 2);
        if (kind == 1) shape.halfExtents.y = Between(0.1f, 4);
        if (kind == 2) shape.halfExtents = Point(2) + 2.1f;
        return shape;
    }
    Random random{7};
};

TEST_F(RoundedBoxTest, SweepsStopAtTheFirstContact) {
    int hits = 0;
    for (int i = 0; i < 9000; ++i) {
        const Vec3 near{Between(-100, 100), 0, Between(-60, 60)};
        const RoundedBox moving = AnyShape(i % 3, near), other = AnyShape(i / 3 % 3, near);
        const Vec3 direction = Normalized(Point(1));
        const float length = Between(0.1f, 15);
        const auto distanceAfter = [&](float way) {
            RoundedBox moved = moving;
            moved.center += direction * way;
            return SlowDistance(moved, other);
        };
        const float start = distanceAfter(0);
        if (std::abs(start) < 0.01f) continue;  // too close to tell whether they touch
        EXPECT_EQ(bool(FindOverlap(moving, other)), start < 0) << i;

        const auto impact = Sweep(moving, direction, length, other);
        if (start < 0) {
            ASSERT_TRUE(impact) << i;
            EXPECT_EQ(impact->distance, 0) << i;
        } else if (impact) {
            ++hits;
            EXPECT_GT(impact->distance, 0) << i;
            EXPECT_NEAR(distanceAfter(impact->distance), 0, 0.02f) << i;
            for (float share : {0.25f, 0.5f, 0.75f}) EXPECT_GT(distanceAfter(impact->distance * share), -0.003f) << i;
        } else {
            for (float share = 0.1f; share <= 1; share += 0.1f) EXPECT_GT(distanceAfter(length * share), -0.005f) << i;
        }
    }
    EXPECT_GT(hits, 400);
}

}  // namespace
}  // namespace Corvane::Engine
