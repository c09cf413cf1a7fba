#include <gtest/gtest.h>

#include "engine/animation/Animator.h"
#include "engine/content/Content.h"
#include "engine/draw/Gaze.h"
#include "engine/draw/Models.h"
#include "engine/scene/World.h"

using namespace Corvane::Engine;

namespace {

class EyesOnAPoint : public Gaze {
public:
    static void Describe(Type<EyesOnAPoint>& type) { type.Base<Gaze>(); }
    std::optional<Vec3> Target() const override { return Vec3(6, 3, 6); }
};
const Register<EyesOnAPoint> kEyesOnAPoint;

/// A body of the mannequin's machine, as it is drawn after each frame.
class DrawnBody : public testing::Test {
protected:
    struct Seen {
        Vec3 at;
        float turn;
    };

    DrawnBody() {
        world.Use<Content>();
        body.Add<Animator>().Load("machines/mannequin");
        body.Get<Animator>()->movesRoot = true;
        model = &body.Add<SkinnedModel>();
        Run(1);
    }
    void Run(int frames) {
        for (int i = 0; i < frames; ++i) {
            world.RunFrame();
            Draw();
        }
    }
    void Draw() {
        BoneMatrices bones;
        model->GetBones(bones);
        const auto inWorld = [&](const Mat4& bone) {
            const Mat4 place = body.ToWorld() * bone;
            return Seen{Vec3(place[3]), Yaw(Vec3(place[2]))};
        };
        const auto seen = [&](Bone bone) { return inWorld(bones[size_t(bone)] * BindPose()[size_t(bone)]); };
        head = seen(Bone::Head);
    }

    World world;
    Object& body = world.Create("body");
    SkinnedModel* model;
    Seen head{};
};

/// A replay lets time go on while everything stands still, and sets it back at the end.
TEST_F(DrawnBody, LooksOnAfterAReplay) {
    body.Add<EyesOnAPoint>();
    Run(60);
    const float turn = head.turn;
    EXPECT_NEAR(turn, 45, 3);
    world.Hold({});
    Run(300);
    world.Release();
    for (int i = 0; i < 10; ++i) {
        Run(1);
        EXPECT_NEAR(head.turn, turn, 2);
    }
}

}  // namespace
