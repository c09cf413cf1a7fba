#include "../pitch/PitchFixture.h"
#include "TouchFixture.h"
#include "engine/scene/Camera.h"
#include "game/foundation/saves/StoredSettings.h"

namespace Corvane::KeldarFootball {

namespace {

class Listener : public Entity, public IPlayerInputManager {
public:
    void JoyStickEvent() override { ++reports; }
    void GamepadEvent() override { ++padReports; }
    AbstractController* CurrentController() const override { return controller; }
    void ControllerUp() override { ++releases; }
    AbstractController* controller = nullptr;
    int reports = 0, padReports = 0, releases = 0;
};

class JoystickTest : public testing::Test {
protected:
    JoystickTest() {
        listener.controller = &world.Create("Man").Add<FakeController>();
        stick = world.Spawn("controls/controls")->GetInChildren<JoystickEventHandler>();
        stick->SetInputManager(&listener);
        Run(1);
    }
    void Run(int frames) {
        for (int i = 0; i < frames; ++i) world.RunFrame();
    }
    void Touch(TouchPhase phase, Vec2 position, int finger = 0) {
        world.GetService<Input>().QueueEvents({.touches = {{finger, phase, position}}});
        Run(1);
    }
    Vec2 BaseAt() const { return LocalToScreen(*stick->GetObject().Find("Base"), Vec2(0)); }

    World world;
    Content& content = world.GetService<Content>();
    Listener listener;
    JoystickEventHandler* stick;
};

TEST_F(JoystickTest, MovesToTheFingerAndFollowsItFromTheFirstPixel) {
    Touch(TouchPhase::Began, kStickZone);
    EXPECT_EQ(BaseAt(), kStickZone);
    EXPECT_EQ(stick->Axes(), Vec2(0));
    struct Case {
        Vec2 drag, axes;
    };
    for (const auto& [drag, axes] : {Case{{3, 0}, {3 / 85.0f, 0}}, Case{{0, -42.5f}, {0, -0.5f}},
                                     Case{{300, 0}, {1, 0}}, Case{{-170, 170}, {-0.7071f, 0.7071f}}}) {
        Touch(TouchPhase::Moved, kStickZone + drag);
        EXPECT_NEAR(glm::distance(stick->Axes(), axes), 0, 1e-3f) << drag.x << ", " << drag.y;
    }
    EXPECT_EQ(BaseAt(), kStickZone);
    Touch(TouchPhase::Ended, kStickZone);
    Run(20);
    EXPECT_EQ(BaseAt(), kStickHome);
}

TEST_F(JoystickTest, AcceptsAThumbThatWasDownBeforeItAppeared) {
    auto& window = *stick->GetObject().GetInParents<PlayerInputManager>();
    window.Hide();
    Touch(TouchPhase::Began, kStickZone);
    Run(10);
    window.Show();
    Run(2);
    Touch(TouchPhase::Moved, kStickZone + Vec2(85, 0));
    EXPECT_EQ(stick->Axes(), Vec2(1, 0));
    Touch(TouchPhase::Ended, kStickZone + Vec2(85, 0));
    Run(21);
    EXPECT_EQ(stick->Axes(), Vec2(0));
}

/// For example, between two attempts at a level.
TEST_F(JoystickTest, AcceptsAThumbThatWasOnItWhenItWasHidden) {
    Touch(TouchPhase::Began, kStickZone);
    Run(2);
    stick->GetObject().SetActive(false);
    Run(10);
    EXPECT_FALSE(stick->IsJoystickEvent());
    stick->GetObject().SetActive(true);
    Run(2);
    Touch(TouchPhase::Moved, kStickZone + Vec2(85, 0));
    EXPECT_EQ(stick->Axes(), Vec2(1, 0));
}

/// For example, before the other thumb taps Resume.
TEST_F(JoystickTest, AcceptsAThumbThatCameDownWhileItWasCovered) {
    Object& cover = world.Create("Cover");
    cover.Add<Canvas>().sortingOrder = 100;
    Object& panel = world.Create("Panel", &cover);
    panel.AddLayoutRect().SetSize({4000, 4000});
    panel.Add<Panel>();
    Touch(TouchPhase::Began, kStickZone);
    Run(10);
    EXPECT_FALSE(stick->IsJoystickEvent());
    cover.SetActive(false);
    Run(2);
    Touch(TouchPhase::Moved, kStickZone + Vec2(85, 0));
    EXPECT_EQ(stick->Axes(), Vec2(1, 0));
}

/// When a browser's toolbars disappear after a tap, the player's other thumb may already be on the joystick.
TEST_F(JoystickTest, KeepsItsDirectionWhenTheDisplayIsResized) {
    Touch(TouchPhase::Began, kStickZone);
    Touch(TouchPhase::Moved, kStickZone + Vec2(85, 0));
    world.GetService<Screen>().size = {1920, 960};
    Run(2);
    EXPECT_NEAR(glm::distance(stick->Axes(), {1, 0}), 0, 1e-4f);
    const Vec2 sameSpot = kStickZone + Vec2(85, -60);
    Touch(TouchPhase::Moved, sameSpot);
    EXPECT_NEAR(glm::distance(stick->Axes(), {1, 0}), 0, 1e-4f);
    Touch(TouchPhase::Moved, sameSpot + Vec2(-200, 0));
    EXPECT_NEAR(glm::distance(stick->Axes(), {-1, 0}), 0, 1e-4f);
}

TEST_F(JoystickTest, RestingHandDoesNotMoveTheStick) {
    constexpr int kHand = 1;
    const Vec2 right(85, 0), up(0, 85);
    Touch(TouchPhase::Began, kStickZone);
    Touch(TouchPhase::Moved, kStickZone + right);
    Touch(TouchPhase::Began, kStickHome, kHand);
    Run(10);
    EXPECT_EQ(stick->Axes(), Vec2(1, 0));
    Touch(TouchPhase::Ended, kStickZone + right);
    Run(21);
    EXPECT_EQ(stick->Axes(), Vec2(0)) << "the thumb was lifted";
    Touch(TouchPhase::Began, kStickZone);
    Run(2);
    Touch(TouchPhase::Moved, kStickZone + up);
    EXPECT_EQ(stick->Axes(), Vec2(0, 1)) << "the finger that pushes first gets the stick";
}

TEST_F(JoystickTest, RestingFingersDoNotMoveTheStickWhenTheDisplayIsResized) {
    constexpr int kHand = 1;
    const Vec2 shift(0, -60), up(0, 85);
    Touch(TouchPhase::Began, kStickHome, kHand);
    Touch(TouchPhase::Began, kStickZone);
    Run(2);
    world.GetService<Screen>().size = {1920, 960};
    Run(2);
    EXPECT_EQ(stick->Axes(), Vec2(0));
    Touch(TouchPhase::Moved, kStickZone + shift);
    Touch(TouchPhase::Moved, kStickHome + shift, kHand);
    EXPECT_EQ(stick->Axes(), Vec2(0));
    Touch(TouchPhase::Moved, kStickZone + shift + up);
    EXPECT_NEAR(glm::distance(stick->Axes(), {0, 1}), 0, 1e-4f);
}

TEST_F(JoystickTest, ReportsAtItsOwnRate) {
    for (const auto& [fps, expected] : {std::pair{60, 60}, std::pair{30, 30}, std::pair{20, 20}}) {
        stick->updateFrequencyFPS = fps;
        stick->OnStart();
        Touch(TouchPhase::Began, kStickZone);
        listener.reports = 0;
        Run(60);
        EXPECT_NEAR(listener.reports, expected, 1);
        stick->DoOnPointerUp(true);
        Touch(TouchPhase::Ended, kStickZone);
    }
}

TEST_F(JoystickTest, KeepsItsDirectionWhenTheFingerIsLiftedForAMoment) {
    Touch(TouchPhase::Began, kStickZone);
    Touch(TouchPhase::Moved, kStickZone + Vec2(85, 0));
    Touch(TouchPhase::Ended, kStickZone + Vec2(85, 0));
    Run(14);  // 0.25 s
    EXPECT_EQ(stick->Axes(), Vec2(1, 0));
    Touch(TouchPhase::Began, kStickZone + Vec2(0, 85));
    Run(30);
    EXPECT_EQ(listener.releases, 0);
    EXPECT_NEAR(stick->Axes().y, 1, 1e-4f);

    Touch(TouchPhase::Ended, kStickZone);
    Run(21);  // 0.35 s
    EXPECT_EQ(listener.releases, 1);
    EXPECT_EQ(stick->Axes(), Vec2(0));
}

TEST_F(JoystickTest, MovesToAThumbThatComesBackElsewhere) {
    Touch(TouchPhase::Began, kStickZone);
    Touch(TouchPhase::Ended, kStickZone);
    Run(6);
    const Vec2 elsewhere = kStickZone + Vec2(-200, 0);
    Touch(TouchPhase::Began, elsewhere);
    EXPECT_NEAR(glm::length(stick->Axes()), 0, 1e-4f);
    Touch(TouchPhase::Moved, elsewhere + Vec2(85, 0));
    EXPECT_NEAR(stick->Axes().x, 1, 1e-4f);
}

TEST_F(JoystickTest, IsReleasedAtOnceWhenForcedCancelledOrHidden) {
    const std::function<void()> ends[] = {[&] { stick->DoOnPointerUp(true); },
                                          [&] { Touch(TouchPhase::Cancelled, kStickZone); },
                                          [&] { stick->GetObject().SetActive(false); }};
    for (int i = 0; i < 3; ++i) {
        Touch(TouchPhase::Began, kStickZone);
        Touch(TouchPhase::Moved, kStickZone + Vec2(50, 0));
        ends[i]();
        EXPECT_EQ(listener.releases, i + 1);
        EXPECT_FALSE(stick->IsJoystickEvent());
        if (i != 1) Touch(TouchPhase::Ended, kStickZone);
    }
}

TEST_F(JoystickTest, LockedStickIsReleasedAtOnce) {
    stick->Lock(true);
    Touch(TouchPhase::Began, kStickZone);
    EXPECT_EQ(BaseAt(), kStickZone);
    Touch(TouchPhase::Moved, kStickZone + Vec2(85, 0));
    EXPECT_EQ(stick->Axes(), Vec2(1, 0));
    Touch(TouchPhase::Ended, kStickZone + Vec2(85, 0));
    EXPECT_EQ(listener.releases, 1) << "there is no delay while aiming";
    EXPECT_EQ(BaseAt(), kStickHome);
}

TEST_F(JoystickTest, LockedStickLeavesRoomForSwipes) {
    StoredSettings::ToggleSwipe(true);
    stick->OnStart();
    EXPECT_TRUE(stick->IsInTouchZone(kStickZone));
    stick->Lock(true);
    EXPECT_FALSE(stick->IsInTouchZone(kStickZone));
    EXPECT_TRUE(stick->IsInTouchZone(kStickHome));
    stick->DoOnPointerDown(kStickHome + Vec2(85, 0));
    EXPECT_EQ(BaseAt(), kStickHome);
    EXPECT_EQ(stick->Axes(), Vec2(1, 0));
}

TEST_F(JoystickTest, ForwardsKeysAndGamepads) {
    world.GetService<Input>().QueueEvents({.gamepadAxes = {{"Horizontal", 0.5f}}});
    Run(10);
    EXPECT_EQ(listener.padReports, 9);
    EXPECT_EQ(stick->Axes(), Vec2(0.5f, 0));
    world.GetService<Input>().QueueEvents({.gamepadAxes = {{"Horizontal", 0.0f}}});
    Run(5);
    EXPECT_EQ(listener.releases, 1);
    EXPECT_EQ(stick->Axes(), Vec2(0));

    stick->Lock(true);
    world.GetService<Input>().QueueEvents({.gamepadAxes = {{"Horizontal", 0.5f}}});
    Run(10);
    world.GetService<Input>().QueueEvents({.gamepadAxes = {{"Horizontal", 0.0f}}});
    Run(1);
    EXPECT_EQ(listener.releases, 2) << "there is no delay while aiming";
}

/// Otherwise, a runner would stop in between or turn twice.
TEST_F(JoystickTest, IgnoresShortGapsBetweenTwoPushes) {
    struct Case {
        std::string_view what;
        InputEvents first, between, last;
        Vec2 from, to;
    };
    const Case cases[] = {
        {"a key is let go, then another one pressed",
         {.keys = {{Key::D, true}}},
         {.keys = {{Key::D, false}}},
         {.keys = {{Key::A, true}}},
         {1, 0},
         {-1, 0}},
        {"a key is pressed, then another one let go",
         {.keys = {{Key::A, false}, {Key::D, true}}},
         {.keys = {{Key::W, true}}},
         {.keys = {{Key::D, false}}},
         {1, 0},
         {0, 1}},
        {"a stick goes through its middle",
         {.keys = {{Key::W, false}}, .gamepadAxes = {{"Horizontal", 0.9f}}},
         {.gamepadAxes = {{"Horizontal", 0.1f}, {"Vertical", 0.2f}}},
         {.gamepadAxes = {{"Horizontal", -0.9f}, {"Vertical", 0.0f}}},
         {0.9f, 0},
         {-0.9f, 0}},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.what);
        world.GetService<Input>().QueueEvents(each.first);
        Run(10);
        for (const InputEvents& next : {each.between, each.last}) {
            EXPECT_EQ(stick->Axes(), each.from);
            world.GetService<Input>().QueueEvents(next);
            Run(2);
        }
        Run(3);
        EXPECT_EQ(stick->Axes(), each.to);
        EXPECT_EQ(listener.releases, 0);
    }
}

}  // namespace

}  // namespace Corvane::KeldarFootball
