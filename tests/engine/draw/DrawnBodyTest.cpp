/*
 * Compares the body that is drawn with the pose that the animation asks for, mainly to check how
 * FootPlacement plants feet, takes steps, leans and smooths jumps. Run advances the world and
 * draws after each frame, and Draw stores where feet, head and hips ended up for the tests to
 * read. The fixture adds no FootPlacement itself; tests that need it add it first. Some tests skip
 * drawing and pass poses to AdjustPose directly, with one frame per call. Limits per frame assume
 * 60 frames per second.
 */
#include <gtest/gtest.h>

#include "engine/animation/Animator.h"
#include "engine/content/Content.h"
#include "engine/draw/Models.h"
#include "engine/draw/people/FootPlacement.h"
#include "engine/draw/people/Gaze.h"
#include "engine/scene/World.h"

using namespace Corvane::Engine;

namespace {

class EyesOnAPoint : public Gaze {
public:
    static void Describe(Type<EyesOnAPoint>& type) { type.Base<Gaze>(); }
    // Lies on the diagonal between the x and z axes, so a body at the origin has to turn its head
    // by 45 degrees.
    std::optional<Vec3> Target() const override { return Vec3(6, 3, 6); }
};
const ComponentRegistration<EyesOnAPoint> kEyesOnAPoint;

/// A body with the mannequin's state machine, as it is drawn after each frame.
class DrawnBody : public testing::Test {
protected:
    struct Seen {
        Vec3 at;
        float turn;
    };
    // posed is where the animation puts the foot, seen is where it is drawn.
    struct Foot {
        Seen posed, seen;
        // A foot counts as standing while it is drawn no higher than the animation has it; a step
        // lifts it above that.
        bool Stands() const { return seen.at.y < posed.at.y + 0.001f; }
        float Off() const { return glm::distance(seen.at, posed.at); }
    };

    DrawnBody() {
        world.GetService<Content>();
        body.Add<Animator>().LoadStateTable("machines/mannequin");
        body.Get<Animator>()->appliesRootMotion = true;
        model = &body.Add<SkinnedModel>();
        // Fills feet, head and hips, so that tests have something to compare their first frame
        // with.
        Run(1);
    }
    void Run(int frames) {
        for (int i = 0; i < frames; ++i) {
            world.RunFrame();
            Draw();
        }
    }
    /// The pose that is displayed in the next frame if the animation has the given one.
    Pose DisplayedPose(Pose pose) {
        // Runs a frame for each call, so a series of calls acts as consecutive frames.
        world.RunFrame();
        body.Get<FootPlacement>()->AdjustPose(pose);
        return pose;
    }
    /// Creates a second body.
    SkinnedModel& AddBody() {
        Object& other = world.Create("other");
        other.Add<Animator>().LoadStateTable("machines/mannequin");
        other.Add<FootPlacement>();
        return other.Add<SkinnedModel>();
    }
    void Draw() {
        BoneMatrices bones;
        model->ComputeSkinningMatrices(bones);
        // Takes a bone from body space to the world. Column 3 is its position, and column 2, its z
        // axis, gives the direction it faces.
        const auto inWorld = [&](const Mat4& bone) {
            const Mat4 place = body.WorldMatrix() * bone;
            return Seen{Vec3(place[3]), Yaw(Vec3(place[2]))};
        };
        const BoneMatrices& posed = body.Get<Animator>()->Bones();
        // Skinning matrices move vertices from the bind pose to the current one. Multiplying by
        // the bind pose gives the bone itself, which makes it comparable with the animator's
        // bones.
        const auto seen = [&](Bone bone) { return inWorld(bones[size_t(bone)] * BindPose()[size_t(bone)]); };
        const auto foot = [&](Bone bone) { return Foot{inWorld(posed[size_t(bone)]), seen(bone)}; };
        feet = {foot(Bone::RightFoot), foot(Bone::LeftFoot)};
        head = seen(Bone::Head);
        hips = seen(Bone::Pelvis);
    }

    World world;
    Object& body = world.Create("body");
    SkinnedModel* model;
    std::array<Foot, 2> feet;
    Seen head{}, hips{};
};

TEST_F(DrawnBody, TakesStepsWhenItTurns) {
    body.Add<FootPlacement>();
    Run(2);
    // Half a turn to either side at 6 degrees per frame, then 150 degrees in a single frame. The
    // remaining frames of the 50 are for finishing the steps.
    for (const auto& [turn, frames] : {std::pair(180.0f, 30), std::pair(-180.0f, 30), std::pair(150.0f, 1)}) {
        int steps[2] = {};
        for (int frame = 0; frame < 50; ++frame) {
            if (frame < frames) body.SetRotation(YawRotation(turn / float(frames)) * body.Rotation());
            const auto before = feet;
            // Even when the body turns by 150 degrees at once, the drawn hips may turn by less
            // than 16 per frame and so need several frames to catch up.
            const float faced = hips.turn;
            Run(1);
            EXPECT_LT(std::abs(DeltaAngle(faced, hips.turn)), 16) << "the shown body turns suddenly in frame " << frame;
            // The difference keeps its sign, so only toes that turn inwards are limited; feet may
            // point apart.
            EXPECT_LT(DeltaAngle(feet[0].seen.turn, feet[1].seen.turn), 15) << "toes point at each other";
            for (const int i : {0, 1}) {
                const Foot &was = before[size_t(i)], &is = feet[size_t(i)];
                // Counts a step in the frame in which the foot leaves the ground.
                steps[i] += was.Stands() && !is.Stands();
                // A foot in the air may move and turn freely, so sliding is checked only if it
                // stood in both frames.
                if (!was.Stands() || !is.Stands()) continue;
                EXPECT_LT(glm::distance(was.seen.at, is.seen.at), 0.01f)
                    << "foot " << i << " slides in frame " << frame;
                EXPECT_LT(std::abs(DeltaAngle(was.seen.turn, is.seen.turn)), 1)
                    << "foot " << i << " twists on the ground";
            }
        }
        for (const int i : {0, 1}) {
            EXPECT_GE(steps[i], 1);
            EXPECT_LT(feet[size_t(i)].Off(), 0.1f) << "foot " << i << " is not under the body";
            EXPECT_LT(std::abs(DeltaAngle(feet[size_t(i)].seen.turn, feet[size_t(i)].posed.turn)), 15);
        }
    }
}

TEST_F(DrawnBody, PlantedFeetDoNotHoldItBack) {
    body.Add<FootPlacement>();
    const auto expectFree = [&](const char* what) {
        for (const Foot& foot : feet) EXPECT_LT(foot.Off(), 0.1f) << what;
    };
    for (int i = 0; i < 60; ++i) {  // slides
        // About 0.19 units per frame, or 11 per second, without any running animation. Feet that
        // stayed planted would be left behind.
        body.SetPosition(body.Position() + Vec3(0.18f, 0, 0.05f));
        Run(1);
        expectFree("in a slide");
    }
    body.SetRotation(YawRotation(60) * body.Rotation());
    // Four frames after the turn, the right foot is still away from its pose. This makes sure that
    // a planted foot exists for the jump below to release.
    Run(4);
    EXPECT_GT(feet[0].Off(), 0.1f);
    body.SetPosition({20, 0, 5});
    Run(1);
    expectFree("where it was put");

    body.Get<Animator>()->SetFloat("speed", 9);
    // Gives the animation a second to get into the run before anything is checked.
    Run(60);
    for (int i = 0; i < 60; ++i) {
        Run(1);
        expectFree("in a run");
    }
}

TEST_F(DrawnBody, FeetMoveSmoothlyWhenThePoseJumps) {
    body.Add<FootPlacement>();
    Run(2);
    const auto way = [](const Seen& from, const Seen& to) { return glm::distance(from.at, to.at); };
    // The shares are positions in the run animation, half a cycle apart, so the feet change
    // places. -1 lets it play on without a jump.
    for (const float share : {0.55f, 0.05f, -1.0f, -1.0f}) {  // jumps there and back, then plays on
        const auto before = feet;
        if (share >= 0) body.Get<Animator>()->Play("run", share);
        Run(1);
        const auto& [right, left] = feet;
        const auto& [wasRight, wasLeft] = before;
        // Makes sure that the pose really jumped; otherwise the limit for the drawn feet below
        // would prove nothing.
        if (share >= 0) EXPECT_GT(std::max(way(wasRight.posed, right.posed), way(wasLeft.posed, left.posed)), 0.8f);
        EXPECT_LT(std::max(way(wasRight.seen, right.seen), way(wasLeft.seen, left.seen)), 0.3f);
    }
}

TEST_F(DrawnBody, LiftsOneFootAtATime) {
    auto& foothold = body.Add<FootPlacement>();
    // Holds the left foot at the given height for 20 frames and returns the greatest height that
    // the right foot reached.
    const auto highest = [&](float otherFoot) {
        float height = 0;
        for (int frame = 0; frame < 20; ++frame) {
            world.RunFrame();
            Pose pose;
            pose.leftFoot.position.y = otherFoot;
            foothold.AdjustPose(pose);
            height = std::max(height, pose.rightFoot.position.y);
        }
        return height;
    };
    // Lets the feet settle first, so that only the turn gives a reason to step.
    highest(0.8f);
    body.SetRotation(YawRotation(40) * body.Rotation());
    // With the left foot up at 0.8, the right one has to stay down although the turn calls for a
    // step. At 0.2, the left one stands and the step may happen.
    EXPECT_LT(highest(0.8f), 0.21f);
    EXPECT_GT(highest(0.2f), 0.3f) << "the second foot steps once the first one stands";
}

TEST_F(DrawnBody, LeansAwayFromOverlappingBodies) {
    body.Add<FootPlacement>();
    const SkinnedModel& otherModel = AddBody();
    Object& other = otherModel.GetObject();
    BoneMatrices bones;
    for (const float aside : {0.7f, -0.7f, 3.0f}) {
        other.SetPosition(body.Position() + Vec3(aside, 0, 0));
        for (int i = 0; i < 60; ++i) {
            Run(1);
            // Run draws the first body only, so the second has to be drawn here.
            otherModel.ComputeSkinningMatrices(bones);
        }
        const float lean = head.at.x - body.Position().x;
        // Leaning away means that the head moves against the sign of aside. At a distance of 3 the
        // bodies don't touch, and the lean has to fade to nothing.
        if (std::abs(aside) < 1) EXPECT_LT(lean * glm::sign(aside), -0.2f) << aside;
        if (std::abs(aside) > 1) EXPECT_NEAR(lean, 0, 0.05f) << aside;
        for (const Foot& foot : feet) EXPECT_LT(foot.Off(), 0.1f) << "the feet should stay below the body";
    }
    // Until now the feet had to stay in place and only the upper body gave way. With this, the
    // hips move aside as well, and the head even further.
    body.Get<FootPlacement>()->canSidestep = true;
    other.SetPosition(body.Position() + Vec3(0.7f, 0, 0));
    Run(60);
    const float sidestep = hips.at.x - body.Position().x;
    EXPECT_LT(sidestep, -0.15f);
    EXPECT_LT(head.at.x - body.Position().x, sidestep) << "the whole body should step aside";
    // The other body is moved but not drawn again, so a position remembered from its last drawing
    // would be out of date.
    other.SetPosition(body.Position() + Vec3(20, 0, 0));
    Run(60);
    EXPECT_NEAR(hips.at.x, body.Position().x, 0.05f) << "a body that left without being displayed shouldn't matter";
}

TEST_F(DrawnBody, StepsAroundPosts) {
    body.Add<FootPlacement>().canSidestep = true;
    Object& post = world.Create("post");
    post.Add<Post>().radius = 0.2f;
    // The path along z = 0 leads almost through the centre of the post. Its height doesn't matter,
    // since distances are measured flat.
    post.SetPosition({3, 2, 0.05f});
    float smallestDistance = 9;
    for (float x = 0; x < 6; x += 0.2f) {  // 12 units per second
        // Keeps the body's own position on the straight line; only the drawn hips may swerve.
        body.SetPosition({x, 0, 0});
        Run(1);
        smallestDistance = std::min(smallestDistance, glm::distance(Flat(hips.at), Flat(post.Position())));
    }
    EXPECT_GT(smallestDistance, 0.5f);
    Run(30);
    EXPECT_NEAR(hips.at.z, 0, 0.05f) << "the body should return to its path";
}

TEST_F(DrawnBody, TiltsHeadsApartWhenBodiesPassQuickly) {
    body.Add<FootPlacement>();
    const SkinnedModel& otherModel = AddBody();
    Object& other = otherModel.GetObject();
    // Finds the head as Draw does. It also draws the second body, so it is called once after each
    // frame.
    const auto otherHead = [&] {
        BoneMatrices bones;
        otherModel.ComputeSkinningMatrices(bones);
        return other.PointToWorld(Vec3((bones[size_t(Bone::Head)] * BindPose()[size_t(Bone::Head)])[3]));
    };
    float smallestDistance = 9;
    for (float x = -2; x < 2; x += 0.35f) {  // 21 units per second
        other.SetPosition(body.Position() + Vec3(x, 0, 0.05f));
        Run(1);
        smallestDistance = std::min(smallestDistance, glm::distance(head.at, otherHead()));
    }
    EXPECT_GT(smallestDistance, 0.65f) << "heads are about as wide";
}

TEST_F(DrawnBody, FrownsLowerTheCornersOfTheMouth) {
    body.Add<FootPlacement>();
    AddBody().GetObject().SetPosition(body.Position() + Vec3(0.5f, 0, 0));  // makes the head tilt
    const auto cornersOnHead = [&](float frown) {
        // The hook changes the pose inside the animator, so it takes effect with the frames that
        // follow.
        body.Get<Animator>()->adjustPose = [frown](Pose& pose) { pose.frown = frown; };
        Run(2);
        BoneMatrices bones;
        model->ComputeSkinningMatrices(bones);
        // Gives the movement of the mouth corners relative to the head. It is zero if they just
        // follow the head, however much that tilts, so what remains comes from the frown.
        return Vec3((glm::inverse(bones[size_t(Bone::Head)]) * bones[size_t(Bone::MouthCorners)])[3]);
    };
    EXPECT_LT(glm::length(cornersOnHead(0)), 1e-4f);
    EXPECT_LT(cornersOnHead(1).y, -0.1f);
}

TEST_F(DrawnBody, LeansIntoCurves) {
    body.Add<FootPlacement>();
    body.Get<Animator>()->SetFloat("speed", 9);
    for (const float rate : {0.0f, 180.0f, -180.0f, 0.0f}) {  // degrees per second
        float lean = 0;
        for (int i = 0; i < 60; ++i) {
            body.SetRotation(YawRotation(rate / 60) * body.Rotation());
            Run(1);
            // The distance of the head from the body's position, measured to its right. It should
            // grow with the turn rate: about 1 at 180 degrees per second, -1 the other way, and 0
            // once the body goes straight again.
            lean = glm::dot(head.at - body.Position(), body.Right());
        }
        EXPECT_NEAR(lean, rate / 180, 0.4f) << "to the right, at " << rate;
    }
}

TEST_F(DrawnBody, LimitsTheSpeedOfFalls) {
    auto& footPlacement = body.Add<FootPlacement>();
    const auto displayedRoll = [&](float roll) {
        return DisplayedPose({.pelvisRotation = {0, 0, roll}}).pelvisRotation.z;
    };
    displayedRoll(0);
    EXPECT_EQ(displayedRoll(-80), -80) << "there is no limit by default";
    displayedRoll(0);
    footPlacement.maxFallSpeed = 300;
    // 300 degrees per second are 5 per frame: -5, -10, -15.
    for (const int frame : {1, 2, 3}) EXPECT_NEAR(displayedRoll(-80), -5 * frame, 0.01f);
    // 80 degrees take 16 frames at this speed, and with these 15 there have been 18, so the roll
    // must have arrived exactly.
    for (int i = 0; i < 15; ++i) displayedRoll(-80);
    EXPECT_EQ(displayedRoll(-80), -80);
    displayedRoll(0);
    EXPECT_LT(displayedRoll(0), -70) << "the limit also applies to getting up";
    // Lifting the limit halfway leaves a gap between drawn and given pose. It has to close over
    // several frames, yet be gone completely after about ten.
    footPlacement.maxFallSpeed = 0;
    EXPECT_LT(displayedRoll(0), -50) << "the body shouldn't jump when the limit ends";
    for (int i = 0; i < 10; ++i) displayedRoll(0);
    EXPECT_EQ(displayedRoll(0), 0);
}

TEST_F(DrawnBody, SmoothsJumpsOfTheUpperBody) {
    body.Add<FootPlacement>();
    const auto displayedSpine = [&](float lean) {
        return DisplayedPose({.spineRotation = {lean, 0, 0}}).spineRotation.x;
    };
    displayedSpine(0);
    EXPECT_EQ(displayedSpine(5), 5) << "normal movements should be displayed immediately";
    float before = 5;
    // The jump from 5 to 40 is spread out in steps of less than 5 degrees, but has to be finished
    // within 12 frames, without a remainder.
    for (int frame = 0; frame < 12; ++frame) {
        const float now = displayedSpine(40);
        EXPECT_LT(now - before, 5);
        before = now;
    }
    EXPECT_EQ(before, 40);
    // With the frame in the next call, 20 degrees pass in two frames, or 10 per frame. Change has
    // to be measured against elapsed time, not per drawn picture.
    world.RunFrame();  // isn't displayed, as on slow phones
    EXPECT_EQ(displayedSpine(20), 20) << "two frames of a normal movement shouldn't count as a jump";
}

/// During a replay, the clock runs while everything else stands still. At the end, it is set back.
TEST_F(DrawnBody, KeepsItsGazeAfterAReplay) {
    body.Add<EyesOnAPoint>();
    Run(60);
    const float turn = head.turn;
    EXPECT_NEAR(turn, 45, 3);
    world.FreezeAllExcept({});
    // Five seconds pass on the clock while the body is frozen. Afterwards the head has to be where
    // it was from the first frame on, without swinging back to it.
    Run(300);
    world.Unfreeze();
    for (int i = 0; i < 10; ++i) {
        Run(1);
        EXPECT_NEAR(head.turn, turn, 2);
    }
}

}  // namespace
