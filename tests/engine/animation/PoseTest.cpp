
#include <gtest/gtest.h>

#include "engine/animation/Pose.h"
#include "engine/animation/Skeleton.h"
#include "engine/animation/Stride.h"

using namespace Corvane::Engine;

namespace {

Curve ReadCurve(const char* content) {
    JsonReadContext context("curve");
    Curve curve;
    Codec<Curve>::Read(*ParseJson(content), curve, context);
    EXPECT_TRUE(context.errors.empty()) << content;
    return curve;
}

TEST(CurveTest, PassesThroughKeysWithoutOvershooting) {
    const struct {
        const char* content;
        float time, value;
    } cases[] = {
        {"2.5", 7, 2.5f},
        {"[[0, 1], [2, 5]]", -1, 1},
        {"[[0, 1], [2, 5]]", 3, 5},
        {"[[0, 1], [2, 5]]", 1, 3},
        {R"({"linear": [[0, 0], [1, 4], [2, 4]]})", 0.25f, 1},
        {R"({"steps": [[0, 0], [0.5, 1]]})", 0.49f, 0},
        {R"({"steps": [[0, 0], [0.5, 1]]})", 0.5f, 1},
        {"[[0, 0, 0, 2], [1, 0, 2, 0]]", 0.25f, 0.1875f},
    };
    for (const auto& [content, time, value] : cases) {
        EXPECT_NEAR(ReadCurve(content).Evaluate(time), value, 1e-5f) << content << " at " << time;
    }
    const Curve hill = ReadCurve("[[0, 0], [0.1, 3], [0.8, 3], [1, 10]]");
    for (float time = 0; time <= 1; time += 0.01f) {
        EXPECT_GE(hill.Evaluate(time), 0);
        EXPECT_LE(hill.Evaluate(time), time <= 0.8f ? 3.0001f : 10);
    }
}

TEST(PoseTest, KeysInheritMissingValues) {
    JsonReadContext context("keys");
    std::vector<PoseKey> keys;
    Codec<std::vector<PoseKey>>::Read(
        *ParseJson(R"([{"time": 0, "pelvisPosition": [0, 1, 0], "rightFoot": [1, 2, 3, 4, 5, 6]},
                                                      {"time": 0.5, "headRotation": [0, 20, 0]}])"),
        keys, context);
    ASSERT_TRUE(context.errors.empty());
    EXPECT_EQ(keys[1].pelvisPosition, Vec3(0, 1, 0));
    EXPECT_EQ(keys[1].rightFoot.rotation, Vec3(4, 5, 6));
    EXPECT_NEAR(PoseAt(keys, 0.25f, false).headRotation.y, 10, 1e-4f);
    EXPECT_NEAR(PoseAt(keys, 0.9f, false).headRotation.y, 20, 1e-4f);
    EXPECT_NEAR(PoseAt(keys, 0.75f, true).headRotation.y, 10, 1e-4f) << "a loop goes back to its first key";
}

TEST(SkeletonTest, LimbsReachTheirTargetsAndBendTheRightWay) {
    Pose pose;
    pose.pelvisPosition.y = 1.9f;
    pose.rightFoot.position = {0.3f, 0.5f, 0.4f};
    pose.leftFoot.position = {-0.2f, 0.3f, -0.6f};
    pose.rightHand.position = {0.6f, 2.4f, 0.7f};
    pose.leftHand.position = {-0.5f, 3.7f, 0.3f};
    BoneMatrices bones;
    SolveSkeleton(pose, bones);
    const auto at = [&](Bone bone) { return Vec3(bones[size_t(bone)][3]); };
    EXPECT_LT(glm::distance(at(Bone::RightFoot), pose.rightFoot.position), 1e-4f);
    EXPECT_LT(glm::distance(at(Bone::LeftFoot), pose.leftFoot.position), 1e-4f);
    EXPECT_LT(glm::distance(at(Bone::RightHand), pose.rightHand.position), 1e-4f);
    EXPECT_LT(glm::distance(at(Bone::LeftHand), pose.leftHand.position), 1e-4f);
    const auto bend = [&](Bone upper, Bone middle, Bone end) { return at(middle) - (at(upper) + at(end)) / 2.0f; };
    EXPECT_GT(bend(Bone::RightThigh, Bone::RightShin, Bone::RightFoot).z, 0) << "knees go forward";
    EXPECT_GT(bend(Bone::LeftThigh, Bone::LeftShin, Bone::LeftFoot).z, 0);
    EXPECT_LT(bend(Bone::RightUpperArm, Bone::RightForearm, Bone::RightHand).y, 0) << "elbows go down";
    EXPECT_GT(bend(Bone::RightUpperArm, Bone::RightForearm, Bone::RightHand).x, 0) << "and out";
    for (const Mat4& bone : bones) EXPECT_NEAR(glm::determinant(glm::mat3(bone)), 1, 1e-3f);

    // A mirrored pose bends the opposite limbs.
    BoneMatrices mirrored;
    SolveSkeleton(pose.Mirrored(), mirrored);
    const Vec3 knee = at(Bone::RightShin), other(mirrored[size_t(Bone::LeftShin)][3]);
    EXPECT_LT(glm::distance(knee * Vec3(-1, 1, 1), other), 1e-4f);
    const Vec3 elbow = at(Bone::LeftForearm), otherElbow(mirrored[size_t(Bone::RightForearm)][3]);
    EXPECT_LT(glm::distance(elbow * Vec3(-1, 1, 1), otherElbow), 1e-4f);
}

TEST(SkeletonTest, LimbsPointAtTargetsOutOfReach) {
    Pose pose;
    pose.rightHand.position = {0.43f, 3.11f, 50};
    BoneMatrices bones;
    SolveSkeleton(pose, bones);
    EXPECT_NEAR(bones[size_t(Bone::RightHand)][3].z, 1.2f, 0.02f);
}

/// The point of the sole that carries the weight, relative to the body.
Vec3 Toe(const BoneMatrices& bones, Bone foot) { return Vec3(bones[size_t(foot)] * Vec4(0, -0.08f, 0.34f, 1)); }

TEST(StrideTest, FeetDoNotSlideAtAnySpeed) {
    const Stride stride;
    for (const float way : {0.5f, 2.0f, 4.0f, 7.0f, 9.2f, 11.0f}) {
        const float stance = std::min(stride.stanceLength, stride.maxStanceFraction * way) / way;
        for (const auto& [foot, start] : {std::pair(Bone::RightFoot, 0.0f), std::pair(Bone::LeftFoot, 0.5f)}) {
            Vec3 ground{0};
            for (int i = 0; i <= 20; ++i) {
                const float share = start + stance * float(i) / 20 * 0.999f;
                BoneMatrices bones;
                SolveSkeleton(stride.PoseAt(share, {0, way}), bones);
                const Vec3 toe = Toe(bones, foot) + Vec3(0, 0, way * share);  // the body has moved on by this distance
                if (i == 0) ground = toe;
                EXPECT_LT(glm::distance(toe, ground), 0.02f) << "way " << way << ", share " << share;
            }
        }
    }
}

TEST(StrideTest, StandsStillAtTinySpeeds) {
    const Stride stride;
    for (const float way : {1e-38f, 1e-25f, 1e-12f, 5e-5f}) {
        const Pose still = stride.PoseAt(0.3f, {0, 0}), slow = stride.PoseAt(0.3f, {way, -way / 2});
        EXPECT_EQ(slow.pelvisPosition, still.pelvisPosition) << way;
        EXPECT_EQ(slow.rightFoot.position, still.rightFoot.position) << way;
        EXPECT_EQ(slow.leftFoot.position, still.leftFoot.position) << way;
    }
}

TEST(StrideTest, FeetMoveSmoothlyAboveTheGround) {
    const Stride stride;
    for (const float way : {0.0f, 3.0f, 9.2f}) {
        Vec3 last{0};
        for (int i = 0; i <= 200; ++i) {
            BoneMatrices bones;
            SolveSkeleton(stride.PoseAt(float(i) / 200, {0, way}), bones);
            const Vec3 toe = Toe(bones, Bone::RightFoot);
            EXPECT_GT(toe.y, 0.1f) << "way " << way << ", share " << i / 200.0f;
            if (i > 0) {
                EXPECT_LT(glm::distance(toe, last), 0.02f * (way + 0.1f)) << "way " << way << ", share " << i / 200.0f;
            }
            last = toe;
        }
    }
}

TEST(StrideTest, KneesDoNotFoldIntoTheThigh) {
    constexpr float kMaxFold = 113, kMaxThighPitch = 68;  // in degrees; a straight leg has a fold of 0
    const Stride stride;
    for (const float way : {2.0f, 4.0f, 6.0f, 9.2f, 11.0f}) {
        for (int i = 0; i < 40; ++i) {
            BoneMatrices bones;
            SolveSkeleton(stride.PoseAt(float(i) / 40, {0, way}), bones);
            const auto at = [&](Bone bone) { return Vec3(bones[size_t(bone)][3]); };
            const Vec3 thigh = at(Bone::RightShin) - at(Bone::RightThigh),
                       shin = at(Bone::RightFoot) - at(Bone::RightShin);
            EXPECT_LT(AngleBetween(thigh, shin), kMaxFold) << "way " << way << ", share " << i / 40.0f;
            EXPECT_LT(Degrees(std::atan2(thigh.z, -thigh.y)), kMaxThighPitch) << "way " << way;
        }
    }
}

}  // namespace
