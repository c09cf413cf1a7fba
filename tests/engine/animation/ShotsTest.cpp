#include <gtest/gtest.h>

#include "engine/animation/Shots.h"
#include "engine/scene/World.h"

using namespace Corvane::Engine;

namespace {

/// Moves the camera in open play, from its current position, as if no other component moved it.
class Follower : public Component {
public:
    static void Describe(Type<Follower>&) {}
    void Update() override { Ease(); }
    void LateUpdate() override { Ease(); }

    Ref<Object> man;

private:
    void Ease() {
        Object& eye = GetObject();
        eye.SetPosition(Lerp(eye.Position(), man->Position() + Vec3(0, 24, -46), 0.05f));
        eye.SetRotation(glm::slerp(eye.Rotation(), LookRotation(man->Position() - eye.Position()), 0.05f));
    }
};

/// Records where the camera is when touches are handled, before it moves.
class Finger : public Component {
public:
    static void Describe(Type<Finger>& type) { type.SetUpdateOrder(-80); }
    void Update() override { eye = GetObject().Position(); }
    Vec3 eye{0};
};

class Runner : public Component {
public:
    static void Describe(Type<Runner>&) {}
    void Update() override { GetObject().SetPosition(GetObject().Position() + velocity * DeltaTime()); }
    Vec3 velocity{0};
};

struct Picture {
    Vec3 position;
    Quat rotation;
    float fieldOfView;
    bool operator==(const Picture&) const = default;
};

struct Stage {
    Stage() : eye(world.Create("Eye")), lens(eye.Add<Camera>()), cameraController(eye.Add<CameraController>()) {
        man.Add<Runner>();
        world.RunFrame();
    }

    VirtualCamera& AddCamera(Vec3 at, Object* lookAt = nullptr) {
        Object& object = world.Create("Camera");
        object.SetPosition(at);
        auto& camera = object.Add<VirtualCamera>();
        camera.lookAt = lookAt;
        return camera;
    }
    void Wait(float seconds) {
        for (int i = 0; i < int(std::lround(seconds * 60)); ++i) world.RunFrame();
    }
    Picture Seen() const { return {eye.Position(), eye.Rotation(), lens.fieldOfView}; }
    /// The angle between the centre of the view and the runner, in degrees.
    float Aside() const { return AngleBetween(eye.Forward(), man.Position() - eye.Position()); }

    World world;
    Object& man = world.Create("Man");
    Object& eye;
    Camera& lens;
    CameraController& cameraController;
};

class ShotsTest : public testing::Test, protected Stage {};

TEST_F(ShotsTest, CutsAreImmediate) {
    VirtualCamera& still = AddCamera({5, 3, 1}, &man);
    VirtualCamera& beside = AddCamera({}, &man);
    beside.follow = &man;
    beside.followOffset = {0, 2, -10};
    beside.fieldOfView = 20;
    // The second place is far from where the last shot left him.
    for (const Vec3 place : {Vec3(0, 0, 30), Vec3(80, 0, -40)}) {
        man.SetPosition(place);
        cameraController.Show(&still);
        world.RunFrame();
        EXPECT_EQ(eye.Position(), Vec3(5, 3, 1));
        EXPECT_LT(Aside(), 0.1f);
        EXPECT_EQ(lens.fieldOfView, 38);
        cameraController.Show(&beside);
        world.RunFrame();
        EXPECT_EQ(eye.Position(), place + Vec3(0, 2, -10));
        EXPECT_LT(Aside(), 0.1f);
        EXPECT_EQ(lens.fieldOfView, 20);
        EXPECT_FALSE(cameraController.IsBlending());
    }
}

TEST_F(ShotsTest, FollowingCameraLagsByItsFollowTime) {
    VirtualCamera& camera = AddCamera({}, &man);
    camera.follow = &man;
    camera.followOffset = {0, 0, -10};
    camera.followSmoothingTime = 0.5f;
    cameraController.Show(&camera);
    man.Get<Runner>()->velocity = {12, 0, 0};
    Wait(4);
    EXPECT_NEAR(man.Position().x - eye.Position().x, 12 * 0.5f, 0.2f);  // the camera is where he was half a second ago
    man.Get<Runner>()->velocity = kZero;
    for (int i = 0; i < 240; ++i) {
        world.RunFrame();
        ASSERT_LE(eye.Position().x, man.Position().x + 1e-3f) << "overshoots";
    }
    EXPECT_NEAR(eye.Position().x, man.Position().x, 0.01f);

    camera.followSmoothingTime = camera.lookSmoothingTime = 0;
    man.SetPosition({-70, 0, 3});
    world.RunFrame();
    EXPECT_EQ(eye.Position(), Vec3(-70, 0, -7));
    EXPECT_LT(Aside(), 0.1f);
}

TEST_F(ShotsTest, BlendsKeepTheTargetCentered) {
    VirtualCamera& left = AddCamera({-20, 4, -2}, &man);
    VirtualCamera& right = AddCamera({20, 4, -1}, &man);  // on the other side of the runner
    VirtualCamera& far = AddCamera({0, 12, -60}, &man);
    left.fieldOfView = 20;
    man.Get<Runner>()->velocity = {0, 0, -4};  // so that the shorter way to turn changes during the blend
    cameraController.Show(&left);
    world.RunFrame();

    struct Step {
        VirtualCamera* camera;
        float blend, wait;
    };
    for (const Step& step : {Step{&right, 1, 1}, Step{&left, 1, 0.5f}, Step{&far, 0.8f, 0.3f}, Step{&right, 1, 2}}) {
        cameraController.Show(step.camera, step.blend);
        for (int i = 0; i < int(step.wait * 60); ++i) {
            const Picture before = Seen();
            world.RunFrame();
            ASSERT_LT(glm::distance(before.position, eye.Position()), 4);
            ASSERT_LT(AngleBetween(before.rotation * kForward, eye.Forward()), 8);
            ASSERT_LT(std::abs(before.fieldOfView - lens.fieldOfView), 1);
            ASSERT_LT(Aside(), 3);
            ASSERT_NEAR(eye.Right().y, 0, 1e-4f) << "the horizon tilts";
        }
        EXPECT_EQ(cameraController.ActiveCamera(), step.camera);
    }
    EXPECT_FALSE(cameraController.IsBlending());
    EXPECT_EQ(eye.Position(), Vec3(20, 4, -1));
    EXPECT_EQ(lens.fieldOfView, 38);
}

TEST_F(ShotsTest, BlendingBackKeepsTheTargetCentered) {
    eye.SetPositionAndRotation({0, 24, -46}, LookRotation({0, -24, 46}));
    cameraController.Show(&AddCamera({70, 3, 5}, &man));
    world.RunFrame();
    cameraController.Show(nullptr, 1);
    for (int i = 0; i < 61; ++i) {
        world.RunFrame();
        ASSERT_LT(Aside(), 0.5f) << i;
    }
    EXPECT_EQ(eye.Position(), Vec3(0, 24, -46));
}

TEST_F(ShotsTest, ShowingTheSameCameraAgainKeepsItsBlendUnlessCut) {
    VirtualCamera& camera = AddCamera({0, 5, -100});
    cameraController.Show(&camera, 1);
    for (int i = 0; i < 30; ++i) {
        cameraController.Show(&camera, 1);
        world.RunFrame();
    }
    EXPECT_NEAR(eye.Position().z, -50, 1);
    cameraController.Show(&camera);
    world.RunFrame();
    EXPECT_EQ(eye.Position(), camera.UnsmoothedPosition());
}

/// What a camera shows in 6 s of play. `disturb` may show other cameras meanwhile.
std::vector<Picture> Play(const std::function<void(Stage&, int frame)>& disturb) {
    Stage stage;
    stage.eye.SetPositionAndRotation({10, 30, -50}, FromEuler({28, 3, 0}));
    stage.eye.Add<Follower>().man = &stage.man;
    stage.man.Get<Runner>()->velocity = {9, 0, 2};
    std::vector<Picture> pictures;
    for (int frame = 0; frame < 360; ++frame) {
        disturb(stage, frame);
        stage.world.RunFrame();
        pictures.push_back(stage.Seen());
    }
    return pictures;
}

TEST(ShotsRestoreTest, CameraIsRestoredAfterShots) {
    const auto alone = Play([](Stage&, int) {});
    const auto filmed = Play([](Stage& stage, int frame) {
        if (frame == 60) stage.cameraController.Show(&stage.AddCamera({50, 3, 20}, &stage.man));
        if (frame == 120) stage.cameraController.Show(&stage.AddCamera({0, 3, 20}, &stage.man), 0.5f);
        if (frame == 180) stage.cameraController.Show(nullptr, 0.99f);
        if (frame == 300) stage.cameraController.Show(&stage.AddCamera({9, 9, 9}));
        if (frame == 330) stage.cameraController.SetEnabled(false);
    });
    for (size_t frame = 0; frame < alone.size(); ++frame) {
        const bool isFilmed = (frame >= 60 && frame < 239) || (frame >= 300 && frame < 330);
        EXPECT_EQ(alone[frame] == filmed[frame], !isFilmed) << frame;
    }
    EXPECT_LT(glm::distance(alone[238].position, filmed[238].position), 0.2f) << "the blend ends in a jump";
}

TEST_F(ShotsTest, KeepsChangesThatOthersMakeDuringAShot) {
    Finger& finger = eye.Add<Finger>();
    eye.SetPositionAndRotation({1, 2, 3}, YawRotation(20));
    cameraController.Show(&AddCamera({50, 3, 20}));
    Wait(0.1f);
    EXPECT_EQ(finger.eye, Vec3(50, 3, 20)) << "touches use the camera position that is visible";
    eye.SetPosition({7, 8, 9});
    lens.fieldOfView = 44;
    Wait(0.1f);
    EXPECT_EQ(eye.Position(), Vec3(50, 3, 20));
    cameraController.Show(nullptr);
    world.RunFrame();
    EXPECT_TRUE((Seen() == Picture{{7, 8, 9}, YawRotation(20), 44}));
}

TEST_F(ShotsTest, HandlesDestroyedCameras) {
    VirtualCamera& first = AddCamera({0, 0, -100});
    cameraController.Show(&first);
    world.RunFrame();
    cameraController.Show(nullptr, 1);
    first.GetObject().Destroy();
    Wait(0.5f);
    EXPECT_NEAR(eye.Position().z, -50, 2) << "the blend still starts there";
    VirtualCamera& second = AddCamera({30, 0, 0});
    cameraController.Show(&second);
    world.RunFrame();
    second.GetObject().Destroy();
    Wait(0.1f);
    EXPECT_EQ(cameraController.ActiveCamera(), nullptr);
    EXPECT_EQ(eye.Position(), kZero);
}

TEST(ShotsFreezeTest, FreezingTheWorldDoesNotChangeShots) {
    const auto film = [](Stage& stage, int frame) {
        if (frame == 60) stage.cameraController.Show(&stage.AddCamera({50, 3, 20}, &stage.man), 0.5f);
        if (frame == 120) stage.cameraController.Show(nullptr, 0.99f);
    };
    const auto plain = Play(film);
    const auto interrupted = Play([&](Stage& stage, int frame) {
        if (frame == 30 || frame == 75 || frame == 150) {  // without a shot, while blending to one, while blending back
            stage.world.FreezeAllExcept({&stage.eye});
            stage.world.RunFrame();
            stage.cameraController.Show(&stage.AddCamera({0, 60, 0}));
            stage.Wait(1);
            EXPECT_EQ(stage.eye.Position(), Vec3(0, 60, 0));
            stage.world.Unfreeze();
        }
        film(stage, frame);
    });
    EXPECT_TRUE(plain == interrupted);
}

class ShotListTest : public ShotsTest {
protected:
    ShotListTest() {
        JsonReadContext context("test");
        Object& studio = world.Build(*ParseJson(R"({ "name": "Studio",
            "ShotList": { "shots": [{ "at": 0.5, "camera": "One" }, { "at": 1, "camera": "Two", "blend": 0.2 },
                                    { "at": 3, "camera": "One" }, { "at": 4 }] },
            "children": [{ "name": "One", "VirtualCamera": { "follow": "Two" } },
                         { "name": "Two", "VirtualCamera": {} }] })"),
                                     nullptr, context);
        EXPECT_TRUE(context.errors.empty());
        list = studio.Get<ShotList>();
        list->finalShotStarted.Subscribe<&ShotListTest::End>(this);
        list->Play();
    }
    void End() { ++ends; }
    std::string Shown() const {
        return cameraController.ActiveCamera() ? cameraController.ActiveCamera()->GetObject().Name() : "none";
    }

    Ref<ShotList> list;
    int ends = 0;
};

TEST_F(ShotListTest, ShowsEachCameraAtItsTime) {
    for (const std::string_view expected : {"none", "One", "Two", "Two", "Two", "Two", "One", "One"}) {
        EXPECT_EQ(Shown(), expected);
        EXPECT_EQ(ends, 0);
        Wait(0.5f);
    }
    EXPECT_EQ(Shown(), "none");
    EXPECT_EQ(ends, 1);
    Wait(5);
    EXPECT_EQ(ends, 1);
    list->Play();
    Wait(0.6f);
    EXPECT_EQ(Shown(), "One") << "a list can be shown again";
}

TEST_F(ShotListTest, NextMovesAllLaterShotsForward) {
    Wait(0.6f);
    list->Next();
    EXPECT_EQ(Shown(), "Two");
    Wait(1.9f);
    EXPECT_EQ(Shown(), "Two");
    Wait(0.2f);
    EXPECT_EQ(Shown(), "One");
    list->Next();
    EXPECT_EQ(Shown(), "none");
    EXPECT_EQ(ends, 1);
    list->Next();
    EXPECT_EQ(ends, 1);
}

TEST_F(ShotListTest, StopsWhenAnotherCameraIsShown) {
    Wait(0.6f);
    cameraController.Show(&AddCamera({1, 1, 1}));
    list->Next();
    Wait(5);
    EXPECT_EQ(Shown(), "Camera");
    EXPECT_FALSE(list->IsPlaying());
    EXPECT_EQ(ends, 0);
}

}  // namespace
