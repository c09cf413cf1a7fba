#include <gtest/gtest.h>

#include "engine/content/Content.h"
#include "engine/device/Input.h"
#include "engine/scene/Camera.h"
#include "engine/ui/Widgets.h"
#include "game/control/touch/JoystickEventHandler.h"
#include "game/control/widgets/ControlButton.h"
#include "game/debug/thumbs/SimulatedTouches.h"
#include "game/debug/thumbs/SlowPhoneSimulator.h"
#include "game/foundation/saves/StoredSettings.h"

namespace Corvane::KeldarFootball {

namespace {

class Player : public Component {
public:
    static void Describe(Type<Player>&) {}
    SimulatedTouches thumbs{*this};
};

constexpr Vec2 kSizes[] = {{1920, 1080}, {1280, 720}, {2400, 1080}, {1024, 768}};

class SimulatedTouchesTest : public testing::Test {
protected:
    SimulatedTouchesTest() { world.GetService<Content>(); }
    ~SimulatedTouchesTest() override { StoredSettings::ToggleSwipe(false); }

    Object& Show(std::string_view description) {
        JsonReadContext context("test");
        Object& object = world.Build(*ParseJson(description), nullptr, context);
        EXPECT_TRUE(context.errors.empty()) << context.errors.front();
        return object;
    }
    void Run(int frames) {
        for (int i = 0; i < frames; ++i) world.RunFrame();
    }
    /// Runs a routine to its end, and returns the number of frames.
    int Do(Routine routine) {
        const Ref<RunningRoutine> running = player.StartRoutine(std::move(routine));
        int frames = 0;
        for (; running && frames < 6000; ++frames) world.RunFrame();
        return frames;
    }
    void Resize(Vec2 size) {
        world.GetService<Screen>().size = size;
        Run(1);
    }

    World world;
    Player& player = world.Create("Player").Add<Player>();
    SimulatedTouches& thumbs = player.thumbs;
};

// ---- What can be touched ----

constexpr std::string_view kWindow = R"({"name": "Window", "Canvas": {}, "Group": {}, "children": [
    {"name": "Play", "rect": {"size": [400, 200]}, "TouchCatcher": {}, "Button": {}, "children": [
        {"name": "Label", "rect": {"size": [100, 50]}, "Text": {"text": "Play"}}]}]})";
constexpr std::string_view kCover = R"({"name": "Cover", "Canvas": {"sortingOrder": 1}, "children": [
    {"name": "Board", "rect": {"size": [500, 300]}, "TouchCatcher": {}}]})";

TEST_F(SimulatedTouchesTest, KnowWhatAPlayerCouldTouch) {
    struct Case {
        const char* what;
        bool canTouch, isCovered;
        void (*change)(Object& window, Object& play, Object& board);
    };
    const Case cases[] = {
        {"free", true, false, [](Object&, Object&, Object&) {}},
        {"covered", false, true, [](Object&, Object&, Object&) {}},
        {"middle covered", true, true,
         [](Object&, Object&, Object& board) {
             board.GetLayoutRect()->SetSize({100, 300});
         }},
        {"below something that ignores touches", true, true,
         [](Object&, Object&, Object& board) { board.Get<TouchCatcher>()->receivesPointerEvents = false; }},
        {"off", false, false, [](Object&, Object& play, Object&) { play.SetActive(false); }},
        {"canvas off", false, false, [](Object& window, Object&, Object&) { window.Get<Canvas>()->SetEnabled(false); }},
        {"faded away", false, false, [](Object& window, Object&, Object&) { window.Get<Group>()->alpha = 0; }},
        {"blocked", false, false,
         [](Object& window, Object&, Object&) { window.Get<Group>()->isInteractable = false; }},
        {"no size", false, false,
         [](Object&, Object& play, Object&) {
             play.GetLayoutRect()->SetSize({0, 200});
         }},
        {"beyond the edge", false, false,
         [](Object&, Object& play, Object&) {
             play.GetLayoutRect()->SetPosition({1200, 0});
         }},
        {"half beyond the edge", true, false,
         [](Object&, Object& play, Object&) {
             play.GetLayoutRect()->SetPosition({960, 0});
         }},
        {"below a cut-out", false, false,
         [](Object&, Object& play, Object&) {
             play.GetLayoutRect()->SetPosition({-800, 0});
             play.GetWorld().GetService<Screen>().insets = {600, 0, 0, 0};
         }},
    };
    for (const Case& now : cases) {
        Object& window = Show(kWindow);
        Object& cover = Show(kCover);
        Object& play = *window.Find("Play");
        cover.SetActive(now.isCovered);
        now.change(window, play, *cover.Find("Board"));
        EXPECT_EQ(thumbs.CanTouch("Play"), now.canTouch) << now.what;
        EXPECT_EQ(thumbs.CanTouch(&play), now.canTouch) << now.what;
        EXPECT_EQ(thumbs.CanTouch(play.Get<Button>()), now.canTouch) << now.what;
        int clicks = 0;
        play.Get<Button>()->clicked.Subscribe(this, [&] { ++clicks; });
        Do(thumbs.Tap("Play", 0.1f));
        EXPECT_EQ(thumbs.HasSucceeded(), now.canTouch) << now.what;
        EXPECT_EQ(clicks, now.canTouch) << now.what;
        window.Destroy();
        cover.Destroy();
        world.GetService<Screen>().insets = {};
        Run(1);
    }
}

TEST_F(SimulatedTouchesTest, FindTheTopmostByNameOrPath) {
    Show(R"({"name": "Settings", "Canvas": {"sortingOrder": 2}, "children": [
        {"name": "Header", "rect": {}, "children": [{"name": "Row", "rect": {}, "children": [{"name": "Back", "rect": {}}]}]}]})");
    Object& shop =
        Show(R"({"name": "Shop", "Canvas": {"sortingOrder": 3}, "children": [{"name": "Back", "rect": {}}]})");
    Show(R"({"name": "Home", "Canvas": {"sortingOrder": 1}, "children": [{"name": "Back", "rect": {}}]})");
    Run(1);
    EXPECT_EQ(thumbs.FindVisibleObject("Back"), shop.Find("Back"));
    EXPECT_EQ(thumbs.FindVisibleObject("Settings/Back")->Parent()->Name(), "Row");
    EXPECT_EQ(thumbs.FindVisibleObject("Settings/Header/Back"), thumbs.FindVisibleObject("Settings/Back"));
    EXPECT_EQ(thumbs.FindVisibleObject("Header/Settings/Back"), nullptr);
    shop.Get<Canvas>()->SetEnabled(false);
    EXPECT_EQ(thumbs.FindVisibleObject("Back"), thumbs.FindVisibleObject("Settings/Back"));
    EXPECT_EQ(thumbs.FindVisibleObject("Shop/Back"), nullptr);
}

// ---- Touches ----

TEST_F(SimulatedTouchesTest, WaitUntilAControlCanBeTouched) {
    world.clock.timeScale = 0;
    int clicks = 0;
    EXPECT_NEAR(Do(thumbs.Tap("Play", 1)), 60, 2) << "the control never appeared";
    EXPECT_FALSE(thumbs.HasSucceeded());

    const Ref<RunningRoutine> tap = player.StartRoutine(thumbs.Tap("Play", 1));
    Run(10);
    Show(kWindow).Find("Play")->Get<Button>()->clicked.Subscribe(this, [&] { ++clicks; });
    Object& cover = Show(kCover);
    Run(20);
    EXPECT_TRUE(tap);
    EXPECT_TRUE(world.GetService<Input>().Touches().empty());
    cover.Destroy();
    Run(10);
    EXPECT_FALSE(tap);
    EXPECT_TRUE(thumbs.HasSucceeded());
    EXPECT_EQ(clicks, 1);
}

TEST_F(SimulatedTouchesTest, HoldForTheGivenTimeAndFollowMovingControls) {
    Object& play = *Show(kWindow).Find("Play");
    const Ref<Button> button(play.Get<Button>());
    int clicks = 0, held = 0;
    button->clicked.Subscribe(this, [&] { ++clicks; });
    player.StartRoutine(thumbs.Hold(button, 0.5f));
    for (int i = 0; i < 60; ++i) {
        play.GetLayoutRect()->SetPosition({float(i) * 20, 0});
        world.RunFrame();
        held += button->IsPressed();
    }
    EXPECT_EQ(held, 30);
    EXPECT_EQ(clicks, 1);
}

TEST_F(SimulatedTouchesTest, PressLaterButForTheSameTimeOnASlowPhone) {
    constexpr float kSeconds = 0.3f;
    constexpr int kFrames = 18, kPresses = 40, kOff = 2, kOffInHang = 7, kLatest = 7;
    Show(kWindow);
    world.GetService<SlowPhoneSimulator>().Enable();
    int asLong = 0, latest = 0;
    float farthestOff = 0;
    for (int press = 0; press < kPresses; ++press) {
        int waited = 0;
        float held = 0;
        const Ref<RunningRoutine> running = player.StartRoutine(thumbs.Hold("Play", kSeconds));
        for (; world.GetService<Input>().Touches().empty() && waited < kFrames; ++waited) world.RunFrame();
        while (!world.GetService<Input>().Touches().empty()) {
            held += world.GetService<Input>().measuredFrameTime / float(Clock::kFrameTime);
            world.RunFrame();
        }
        while (running) world.RunFrame();
        const float off = std::abs(held - kFrames);
        asLong += off <= kOff + 0.1f;
        farthestOff = std::max(farthestOff, off);
        latest = std::max(latest, waited);
    }
    EXPECT_GE(asLong, kPresses * 3 / 4) << "all but those during long frames";
    EXPECT_LE(farthestOff, kOffInHang) << "even those are about as long for the player";
    EXPECT_GT(latest, 2);
    EXPECT_LE(latest, kLatest);
}

TEST_F(SimulatedTouchesTest, DoNotInterfereWithAPlayersFingers) {
    Object& window = Show(kWindow);
    Show(R"({"name": "Other", "Canvas": {}, "children": [
        {"name": "Corner", "rect": {"anchor": "left bottom", "size": [200, 200]}, "TouchCatcher": {}, "Button": {}}]})");
    Run(5);
    EXPECT_TRUE(world.GetService<Input>().Touches().empty());
    world.GetService<Input>().QueueEvents({.touches = {{0, TouchPhase::Began, {960, 540}}}});
    Do(thumbs.Tap("Corner"));
    Run(1);
    EXPECT_TRUE(window.Find("Play")->Get<Button>()->IsPressed());
    ASSERT_EQ(world.GetService<Input>().Touches().size(), 1u);
    EXPECT_EQ(world.GetService<Input>().Touches()[0].fingerId, 0);
}

TEST_F(SimulatedTouchesTest, AreCancelledWhenTheirPlayerIsDeactivated) {
    Button& button = *Show(kWindow).Find("Play")->Get<Button>();
    int clicks = 0;
    button.clicked.Subscribe(this, [&] { ++clicks; });
    player.StartRoutine(thumbs.Hold("Play/Label", 1));
    Run(10);
    EXPECT_TRUE(button.IsPressed());
    player.GetObject().SetActive(false);
    Run(3);
    EXPECT_FALSE(button.IsPressed());
    EXPECT_TRUE(world.GetService<Input>().Touches().empty());
    EXPECT_EQ(clicks, 0);
}

TEST_F(SimulatedTouchesTest, ScrollUntilAControlIsVisible) {
    Object& list = *Show(R"({"name": "Window", "Canvas": {}, "children": [
        {"name": "List", "rect": {"size": [600, 500]}, "TouchCatcher": {}, "Clip2D": {},
         "ScrollView": {"content": "Content", "horizontal": true}, "children": [
            {"name": "Content", "rect": {"anchor": "left top", "size": [3000, 4000]}}]}]})")
                        .Find("List/Content");
    int clicks = 0;
    for (const Vec2 place : {Vec2(0, 0), Vec2(2800, -3900), Vec2(1500, -1000), Vec2(300, -3900)}) {
        Object& row = world.Create("Row", &list);
        row.AddLayoutRect().SetAnchor({0, 1});
        row.GetLayoutRect()->SetPivot({0, 1});
        row.GetLayoutRect()->SetSize({200, 100});
        row.GetLayoutRect()->SetPosition(place);
        row.Add<TouchCatcher>();
        row.Add<Button>().clicked.Subscribe(this, [&] { ++clicks; });
    }
    int expected = 0;
    for (const Vec2 size : kSizes) {
        Resize(size);
        for (const Object* row : list.Children()) {
            Do(thumbs.ScrollIntoView(row));
            EXPECT_TRUE(thumbs.HasSucceeded());
            EXPECT_EQ(clicks, expected) << "dragging presses nothing";
            Do(thumbs.Tap(row));
            EXPECT_EQ(clicks, ++expected) << size.x << ": " << row->SiblingIndex();
        }
    }
}

TEST_F(SimulatedTouchesTest, PressTheBackKey) {
    thumbs.PressBack();
    Run(1);
    EXPECT_TRUE(world.GetService<Input>().WasBackPressed());
    Run(1);
    EXPECT_FALSE(world.GetService<Input>().WasBackPressed());
}

// ---- On the pitch ----

class ThumbsOnThePitchTest : public SimulatedTouchesTest {
protected:
    ThumbsOnThePitchTest() {
        eye.SetTag("MainCamera");
        eye.Add<Camera>().fieldOfView = 38;
        eye.SetPositionAndRotation({0, 25, -48}, FromEuler({27, 0, 0}));
        Run(1);
    }

    Object& eye = world.Create("Eye");
    Object& controls = *world.Spawn("controls/controls");
    JoystickEventHandler& stick = *controls.GetInChildren<JoystickEventHandler>();
};

TEST_F(ThumbsOnThePitchTest, PushTheStickAndHoldAButtonAtOnce) {
    const ControlButton& shoot = *controls.FindDescendant("Shoot")->Get<ControlButton>();
    for (const bool swipes : {false, true}) {
        StoredSettings::ToggleSwipe(swipes);
        for (const Vec2 size : kSizes) {
            Resize(size);
            thumbs.PushStick({0.3f, -0.4f});
            const Ref<RunningRoutine> hold = player.StartRoutine(thumbs.Hold("Controls/Shoot", 0.4f));
            Run(10);
            EXPECT_NEAR(glm::distance(stick.Axes(), Vec2(0.3f, -0.4f)), 0, 1e-3f) << size.x << swipes;
            EXPECT_TRUE(shoot.IsPressed());
            thumbs.PushStick({-1, 0});
            Run(20);
            EXPECT_FALSE(hold);
            EXPECT_FALSE(shoot.IsPressed());
            EXPECT_NEAR(glm::distance(stick.Axes(), Vec2(-1, 0)), 0, 1e-3f) << size.x << swipes;
            thumbs.ReleaseStick();
            Run(30);
            EXPECT_EQ(stick.Axes(), Vec2(0));
        }
    }
}

TEST_F(ThumbsOnThePitchTest, KeepHoldingTheStickWhileTheOtherOneTaps) {
    thumbs.PushStick({1, 0});
    for (int tap = 0; tap < 15; ++tap) Do(thumbs.Tap("Controls/Shoot"));
    thumbs.PushStick({0, 1});
    Run(3);
    EXPECT_NEAR(glm::distance(stick.Axes(), Vec2(0, 1)), 0, 1e-3f);
}

TEST_F(ThumbsOnThePitchTest, HoldUntilAConditionIsMetOrTimeIsUp) {
    const ControlButton& shoot = *controls.FindDescendant("Shoot")->Get<ControlButton>();
    bool isSeen = false;
    const Ref<RunningRoutine> hold = player.StartRoutine(thumbs.HoldUntil(
        "Controls/Shoot", [&] { return isSeen; }, 5));
    Run(60);
    EXPECT_TRUE(shoot.IsPressed());
    isSeen = true;
    Run(2);
    EXPECT_FALSE(shoot.IsPressed());
    EXPECT_FALSE(hold);
    EXPECT_NEAR(Do(thumbs.HoldUntil(
                    "Controls/Shoot", [] { return false; }, 0.5f)),
                30, 3);
}

TEST_F(ThumbsOnThePitchTest, CanStayInPlaceWhileTheCameraMoves) {
    for (const bool rests : {false, true}) {
        thumbs.skill.isFingerStationary = rests;
        player.StartRoutine(thumbs.Hold(Vec3(5, 0, 0), 0.5f));
        Run(2);
        ASSERT_EQ(world.GetService<Input>().Touches().size(), 1u);
        const Vec2 down = world.GetService<Input>().Touches()[0].position;
        eye.SetPosition(eye.Position() + Vec3(6, 0, 0));
        Run(2);
        const float moved = glm::distance(world.GetService<Input>().Touches()[0].position, down);
        EXPECT_EQ(moved < 1, rests) << moved;
        Run(40);
        eye.SetPosition({0, 25, -48});
    }
}

TEST_F(ThumbsOnThePitchTest, TryAgainWhenTheStickWasNotPushed) {
    const auto isPushed = [&] { return stick.Axes() == Vec2(0, 1); };
    controls.SetActive(false);
    thumbs.PushStick({0, 1});
    Run(30);
    controls.SetActive(true);
    Run(30);
    EXPECT_TRUE(isPushed());
    controls.SetActive(false);  // the stick forgets the finger on it
    controls.SetActive(true);
    Run(30);
    EXPECT_TRUE(isPushed());
    world.SetPaused(true);  // the phone cancels all touches
    world.SetPaused(false);
    Run(30);
    EXPECT_TRUE(isPushed());
    thumbs.ReleaseStick();
    thumbs.PushStick({0, 1});
    Run(30);
    EXPECT_TRUE(isPushed());
}

TEST_F(ThumbsOnThePitchTest, TouchThePitchWhereNothingCoversIt) {
    struct Case {
        Vec3 point;
        bool withButtons, withSwipes;
    };
    const Camera& camera = *eye.Get<Camera>();
    const auto under = [&](const char* name) {
        const Ray sight = camera.ScreenToRay(LocalToScreen(*controls.FindDescendant(name), Vec2(0)));
        return sight.At(-sight.origin.y / sight.direction.y);
    };
    for (const Vec2 size : kSizes) {
        Resize(size);
        const Case cases[] = {{{5, 0, 0}, true, true},       {{0, 0, -100}, false, false},
                              {{90, 0, 0}, false, false},    {under("Pass"), false, false},
                              {under("Base"), false, false}, {{-18, 0, 8}, false, true}};  // in the stick's zone
        for (const Case& now : cases) {
            StoredSettings::ToggleSwipe(false);
            EXPECT_EQ(thumbs.CanTouch(now.point), now.withButtons) << size.x << ": " << now.point.x;
            StoredSettings::ToggleSwipe(true);
            EXPECT_EQ(thumbs.CanTouch(now.point), now.withSwipes) << size.x << ": " << now.point.x;
        }

        const Vec3 from{2, 0, 0}, to{12, 3, 5};
        const Ref<RunningRoutine> swipe = player.StartRoutine(thumbs.Swipe(from, to, 0.2f));
        std::vector<Vec2> way;
        while (swipe) {
            Run(1);
            for (const Touch& touch : world.GetService<Input>().Touches()) way.push_back(touch.position);
        }
        ASSERT_EQ(way.size(), 13u);
        EXPECT_LT(glm::distance(way.front(), Vec2(camera.WorldToScreen(from))), 0.5f);
        EXPECT_LT(glm::distance(way.back(), Vec2(camera.WorldToScreen(to))), 0.5f);
    }
}

}  // namespace

}  // namespace Corvane::KeldarFootball
