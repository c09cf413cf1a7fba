/*
 * Opens a hidden window, puts events into SDL's queue and checks what the input service, the
 * screen size and the world make of them. An event passes three stages: PollEvents takes it from
 * SDL, ForwardInputUntil hands it to the input service, and RunFrame makes it visible. Frame does
 * all three. Events about the app or the window act during PollEvents already, so tests of those
 * run no frame.
 */
#include <SDL.h>
#include <gtest/gtest.h>

#include "engine/device/Device.h"
#include "engine/device/Window.h"
#include "engine/scene/Camera.h"

using namespace Corvane::Engine;

/// Graphics drivers keep memory until the end, so leaks can't be checked here.
extern "C" const char* __asan_default_options() { return "detect_leaks=0"; }

namespace {

/// A hidden window that receives simulated system events.
class WindowTest : public testing::Test {
protected:
    WindowTest() {
        window = Window::Open(world, {"test", {640, 360}, false, true});
        // Handles the events that opening the window causes, so that the tests start from a known
        // state.
        window->PollEvents();
        world.RunFrame();
    }
    // Fields that fill doesn't set stay 0. SDL_PushEvent replaces the timestamp with the current
    // time, so events that need a time of their own go through PushFinger.
    static void Push(uint32_t type, const std::function<void(SDL_Event&)>& fill = {}) {
        SDL_Event event{};
        event.type = type;
        if (fill) fill(event);
        SDL_PushEvent(&event);
    }
    // Sets the scancode, which stands for the position of a key, but not the key symbol, which
    // depends on the layout.
    static void Press(SDL_Scancode code, bool isDown = true, bool isRepeat = false) {
        Push(isDown ? SDL_KEYDOWN : SDL_KEYUP, [=](SDL_Event& event) {
            event.key.keysym.scancode = code;
            event.key.repeat = isRepeat;
        });
    }
    void Frame() {
        window->PollEvents();
        LiveUntil(1);
    }
    // The share refers to the time between the last two polls: 1 passes on everything, 1.0 / 3
    // only what happened in the first third.
    void LiveUntil(double share) {
        window->ForwardInputUntil(share);
        world.RunFrame();
    }

    World world;
    Input& input = world.GetService<Input>();
    // Declared last and so destroyed first, while the world it was opened for still exists.
    std::unique_ptr<Window> window;
};

TEST_F(WindowTest, MouseIsASeparateFinger) {
    EXPECT_EQ(world.GetService<Screen>().size, Vec2(640, 360));
    Push(SDL_MOUSEMOTION, [](SDL_Event& event) { event.motion.x = 5; });
    // SDL counts pixels from the top, the engine from the bottom, and a click means the centre of
    // a pixel: x is 100 + 0.5 and y is 360 - 10.5 = 349.5.
    Push(SDL_MOUSEBUTTONDOWN, [](SDL_Event& event) {
        event.button.button = SDL_BUTTON_LEFT;
        event.button.x = 100;
        event.button.y = 10;
    });
    // SDL's finger ids can be any number, so they are mapped to small ones from 1 on, with 0 left
    // to the mouse. Finger positions are shares of the window: 0.25 gives x = 160 and, counted
    // from below, y = 0.75 * 360 = 270.
    for (const int64_t id : {700, 900}) {
        Push(SDL_FINGERDOWN, [id](SDL_Event& event) {
            event.tfinger.fingerId = id;
            event.tfinger.x = event.tfinger.y = 0.25f;
        });
    }
    Frame();
    ASSERT_EQ(input.Touches().size(), 3u) << "a mouse that is not pressed is not a touch";
    EXPECT_EQ(input.Touches()[0].fingerId, 0);
    EXPECT_EQ(input.Touches()[0].position, Vec2(100.5f, 349.5f)) << "from the lower left";
    EXPECT_EQ(input.Touches()[1].fingerId, 1);
    EXPECT_EQ(input.Touches()[1].position, Vec2(160, 270));
    EXPECT_EQ(input.Touches()[2].fingerId, 2);

    Push(SDL_FINGERUP, [](SDL_Event& event) { event.tfinger.fingerId = 700; });
    Frame();
    EXPECT_EQ(input.Touches()[1].phase, TouchPhase::Ended);
    // Finger 700 has given up number 1, while 900 still holds 2.
    Push(SDL_FINGERDOWN, [](SDL_Event& event) { event.tfinger.fingerId = 1000; });
    Frame();
    EXPECT_EQ(input.Touches().back().fingerId, 1) << "free numbers are reused";
}

/// Queues a touch event with the given timestamp.
void PushFinger(uint32_t type, uint32_t time, float x, float dx = 0) {
    SDL_Event event{};
    event.type = type;
    event.common.timestamp = time;
    event.tfinger.x = x;
    event.tfinger.dx = dx;
    // Adds the event as it is, whereas SDL_PushEvent would overwrite its timestamp.
    SDL_PeepEvents(&event, 1, SDL_ADDEVENT, 0, 0);
}

TEST_F(WindowTest, TouchesAreSpreadOverTheFramesOfASlowDisplay) {
    constexpr uint32_t kPicture = 300;  // milliseconds
    const uint32_t begin = SDL_GetTicks();
    // Marks the start of the interval that the shares below refer to; the poll after the delay
    // ends it.
    window->PollEvents();
    SDL_Delay(kPicture);
    const uint32_t end = SDL_GetTicks(), third = (end - begin) / 3;
    // With an interval of 300 ms, the finger goes down at about 50 ms, and it moves and lifts at
    // about 250 ms.
    PushFinger(SDL_FINGERDOWN, begin + third / 2, 0.1f);
    PushFinger(SDL_FINGERMOTION, end - third / 2, 0.9f, 0.8f);
    PushFinger(SDL_FINGERUP, end - third / 2, 0.9f);
    window->PollEvents();
    LiveUntil(1.0 / 3);
    ASSERT_EQ(input.Touches().size(), 1u);
    EXPECT_EQ(input.Touches()[0].phase, TouchPhase::Began);
    // At 200 ms, three quarters of the way from 50 to 250 ms have passed. Linear interpolation
    // from 0.1 to 0.9 gives about 0.7, or 448 pixels, well inside the limits of 192 and 512.
    LiveUntil(2.0 / 3);
    EXPECT_EQ(input.Touches()[0].phase, TouchPhase::Moved) << "its position is interpolated";
    EXPECT_GT(input.Touches()[0].position.x, 640 * 0.3f);
    EXPECT_LT(input.Touches()[0].position.x, 640 * 0.8f);
    LiveUntil(1);
    EXPECT_EQ(input.Touches()[0].phase, TouchPhase::Ended);
    EXPECT_NEAR(input.Touches()[0].position.x, 640 * 0.9f, 0.1f);

    PushFinger(SDL_FINGERDOWN, SDL_GetTicks(), 0.1f);
    // The touch, the pause and the return are all handled by one poll, so the drop can't depend on
    // a frame in between.
    Push(SDL_APP_WILLENTERBACKGROUND);
    Push(SDL_APP_DIDENTERFOREGROUND);
    Frame();
    EXPECT_TRUE(input.Touches().empty()) << "touches from before the pause are dropped";
}

TEST_F(WindowTest, KeysAreMappedByPosition) {
    // Covers the ends of the ranges. In SDL's scancodes, 0 comes after 9, so digits can't be
    // mapped by one common offset. The right shift key counts as the general Shift.
    const std::pair<SDL_Scancode, Key> keys[] = {
        {SDL_SCANCODE_A, Key::A},      {SDL_SCANCODE_Z, Key::Z},     {SDL_SCANCODE_0, Key::Digit0},
        {SDL_SCANCODE_9, Key::Digit9}, {SDL_SCANCODE_F12, Key::F12}, {SDL_SCANCODE_RSHIFT, Key::Shift},
    };
    for (const auto& [code, key] : keys) {
        Press(code);
        Frame();
        EXPECT_TRUE(input.WasKeyPressed(key)) << code;
        // The system repeats a held key. Such an event must not count as another press.
        Press(code, true, true);
        Frame();
        EXPECT_TRUE(input.IsKeyDown(key) && !input.WasKeyPressed(key)) << code;
    }
    Press(SDL_SCANCODE_ESCAPE);
    Frame();
    EXPECT_TRUE(input.WasBackPressed());
}

TEST_F(WindowTest, GamepadButtonsAreMappedByName) {
    Push(SDL_CONTROLLERBUTTONDOWN, [](SDL_Event& event) { event.cbutton.button = SDL_CONTROLLER_BUTTON_B; });
    Frame();
    EXPECT_TRUE(input.WasButtonPressed("Shoot"));
}

TEST_F(WindowTest, StickGivesItsDirection) {
    // Moves the left stick, runs a frame and returns both axes as the game sees them.
    const auto push = [this](Vec2 stick) {
        const auto tell = [](uint8_t axis, float value) {
            Push(SDL_CONTROLLERAXISMOTION,
                 [=](SDL_Event& e) { e.caxis.axis = axis, e.caxis.value = int16_t(std::lround(value * 32767)); });
        };
        tell(SDL_CONTROLLER_AXIS_LEFTX, stick.x);
        tell(SDL_CONTROLLER_AXIS_LEFTY, -stick.y);  // down is positive in SDL
        Frame();
        return Vec2(input.Axis("Horizontal"), input.Axis("Vertical"));
    };
    const auto cross = [this](uint8_t button, bool isDown) {
        Push(isDown ? SDL_CONTROLLERBUTTONDOWN : SDL_CONTROLLERBUTTONUP,
             [=](SDL_Event& event) { event.cbutton.button = button; });
        Frame();
    };
    // The direction has to survive at angles close to an axis. At 10 degrees and half deflection,
    // y is only 0.087, less than the 0.09 of a resting stick below. It still has to count, so a
    // dead zone can't be applied to each axis separately.
    for (const float degrees : {0.0f, 10.0f, 30.0f, 45.0f, 100.0f, 200.0f}) {
        const Vec2 way(std::cos(Radians(degrees)), std::sin(Radians(degrees)));
        EXPECT_LT(glm::distance(push(way), way), 0.01f) << degrees;
        const Vec2 half = push(way * 0.5f);
        EXPECT_LT(glm::distance(glm::normalize(half), way), 0.01f) << degrees;
        EXPECT_LT(glm::length(half), 0.6f) << degrees;
    }
    // Its deflection is 0.15 in total, which has to read as exactly 0.
    const Vec2 atRest(0.09f, -0.12f);
    EXPECT_EQ(push(atRest), Vec2(0)) << "a stick at rest is never exactly centred";

    cross(SDL_CONTROLLER_BUTTON_DPAD_LEFT, true);
    EXPECT_EQ(push(atRest * 0.9f), Vec2(-1, 0)) << "the d-pad is held although the stick jitters";
    cross(SDL_CONTROLLER_BUTTON_DPAD_UP, true);
    // Up is still held when Left is released, so the direction changes to up instead of falling
    // back to the resting stick.
    cross(SDL_CONTROLLER_BUTTON_DPAD_LEFT, false);
    EXPECT_EQ(push(atRest), Vec2(0, 1));
    cross(SDL_CONTROLLER_BUTTON_DPAD_UP, false);

    push({1, 0});
    SDL_JoystickAttachVirtual(SDL_JOYSTICK_TYPE_GAMECONTROLLER, 2, 0, 0);
    // The events sent above carry device id 0, so the second virtual gamepad is used to get a
    // different one. Its 100 of 32767 must not replace the full deflection of the first.
    const int other = SDL_JoystickAttachVirtual(SDL_JOYSTICK_TYPE_GAMECONTROLLER, 2, 0, 0);
    Push(SDL_CONTROLLERAXISMOTION, [id = SDL_JoystickGetDeviceInstanceID(other)](SDL_Event& event) {
        event.caxis.which = id, event.caxis.value = 100;
    });
    Frame();
    EXPECT_EQ(input.Axis("Horizontal"), 1) << "an unused gamepad that jitters is ignored";
}

TEST_F(WindowTest, AppEventsReachTheWorld) {
    int warnings = 0;
    world.GetService<Device>().lowMemoryWarning.Subscribe(this, [&] { ++warnings; });
    Push(SDL_APP_LOWMEMORY);
    Push(SDL_APP_WILLENTERBACKGROUND);
    window->PollEvents();
    EXPECT_EQ(warnings, 1);
    EXPECT_TRUE(world.IsPaused());
    int lost = 0;
    window->graphicsContextLost.Subscribe(this, [&] { ++lost; });
    Push(SDL_RENDER_DEVICE_RESET);
    Push(SDL_APP_DIDENTERFOREGROUND);
    window->PollEvents();
    EXPECT_EQ(lost, 1);
    EXPECT_FALSE(world.IsPaused());
    // A minimised window can come back in either state, and both have to end the pause.
    for (const uint8_t back : {SDL_WINDOWEVENT_RESTORED, SDL_WINDOWEVENT_MAXIMIZED}) {
        Push(SDL_WINDOWEVENT, [](SDL_Event& event) { event.window.event = SDL_WINDOWEVENT_MINIMIZED; });
        window->PollEvents();
        EXPECT_TRUE(world.IsPaused());
        Push(SDL_WINDOWEVENT, [back](SDL_Event& event) { event.window.event = back; });
        window->PollEvents();
        EXPECT_FALSE(world.IsPaused());
    }
    Push(SDL_QUIT);
    window->PollEvents();
    EXPECT_TRUE(world.IsQuitting());
}

}  // namespace
