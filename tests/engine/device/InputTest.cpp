/*
 * Feeds batches of events to the input service of a world that has no window and checks what
 * single frames see of them. Queued events take effect in the next RunFrame, so the tests queue,
 * run a frame and only then read touches, buttons, axes or text. The fixture turns the current
 * touches into one string, which lets a comparison cover finger numbers, phases and their order at
 * once. The cases centre on what happens when a batch holds more than one frame can show.
 */
#include <gtest/gtest.h>

#include "engine/device/Input.h"
#include "engine/ui/Widgets.h"

using namespace Corvane::Engine;

namespace {

class InputTest : public testing::Test {
protected:
    // Gives one entry per current touch with a space after it, such as "1Cancelled 2Began ". An
    // empty string therefore means that there are no touches.
    std::string Touches() {
        std::string all;
        for (const Touch& touch : input.Touches()) {
            all += std::to_string(touch.fingerId) + std::string(EnumName(touch.phase)) + " ";
        }
        return all;
    }
    // Leaves delta at zero, as the service has to work it out from the positions it has seen.
    static Touch At(int finger, TouchPhase phase, float x = 0) { return {finger, phase, {x, 0}, Vec2(0)}; }

    World world;
    // Has to stay below world, because members are initialised in the order of their declaration.
    Input& input = world.GetService<Input>();
};

TEST_F(InputTest, TracksAFingerFromFrameToFrame) {
    input.QueueEvents({.touches = {At(3, TouchPhase::Began, 100)}});
    EXPECT_EQ(Touches(), "") << "it counts from the next frame on";
    world.RunFrame();
    EXPECT_EQ(Touches(), "3Began ");
    EXPECT_EQ(world.GetService<PointerInput>().Touches().size(), 1u);
    // Both moves fall into one frame and are merged. The delta counts from the position shown in
    // the frame before, so it is 125 - 100 = 25 and not the 15 between the two events.
    input.QueueEvents({.touches = {At(3, TouchPhase::Moved, 110), At(3, TouchPhase::Moved, 125)}});
    world.RunFrame();
    EXPECT_EQ(Touches(), "3Moved ");
    EXPECT_EQ(input.Touches()[0].delta, Vec2(25, 0));
    world.RunFrame();
    EXPECT_EQ(Touches(), "3Still ");
    EXPECT_EQ(input.Touches()[0].delta, Vec2(0));
    // Ended wins over the move in the same frame. Finger 9 never began, so its move must not
    // create a touch.
    input.QueueEvents(
        {.touches = {At(3, TouchPhase::Moved, 130), At(3, TouchPhase::Ended, 131), At(9, TouchPhase::Moved)}});
    world.RunFrame();
    EXPECT_EQ(Touches(), "3Ended ");
    // An ended touch is reported for exactly one frame.
    world.RunFrame();
    EXPECT_EQ(Touches(), "");
}

TEST_F(InputTest, KeepsInputThatIsShorterThanAFrame) {
    // Finger 0 goes down and up twice in one batch, and J changes three times. A beginning and an
    // end can't share a frame, so the touches spread over four frames, while the move to 60 is
    // absorbed by the second end. The key needs three frames for down, up and down, and is then
    // simply held.
    input.QueueEvents(
        {.touches = {At(0, TouchPhase::Began, 5), At(0, TouchPhase::Ended, 5), At(0, TouchPhase::Began, 50),
                     At(0, TouchPhase::Moved, 60), At(0, TouchPhase::Ended, 60)},
         .keys = {{Key::J, true}, {Key::J, false}, {Key::J, true}}});
    std::string touches, presses;
    std::vector<float> starts;
    // The fifth frame is one more than the touches need and shows that nothing is repeated or left
    // over.
    for (int i = 0; i < 5; ++i) {
        world.RunFrame();
        touches += Touches();
        for (const Touch& touch : input.Touches()) {
            if (touch.phase == TouchPhase::Began) starts.push_back(touch.position.x);
        }
        presses += input.WasButtonPressed("Pass") ? "down " : input.WasButtonReleased("Pass") ? "up " : "- ";
    }
    EXPECT_EQ(touches, "0Began 0Ended 0Began 0Ended ");
    EXPECT_EQ(starts, (std::vector<float>{5, 50})) << "a swipe keeps its starting point";
    EXPECT_EQ(presses, "down up down - - ");
}

TEST_F(InputTest, WithoutMultiTouchTheLastFingerCounts) {
    input.allowsMultiTouch = false;
    // Two fingers that begin together are taken one after the other: the first frame shows finger
    // 1 alone, and the second cancels it in favour of finger 2.
    input.QueueEvents({.touches = {At(1, TouchPhase::Began), At(2, TouchPhase::Began)}});
    world.RunFrame();
    EXPECT_EQ(Touches(), "1Began ");
    world.RunFrame();
    EXPECT_EQ(Touches(), "1Cancelled 2Began ");
    // Finger 1 is still on the screen but was cancelled, so its later moves are ignored.
    input.QueueEvents({.touches = {At(1, TouchPhase::Moved), At(2, TouchPhase::Ended)}});
    world.RunFrame();
    EXPECT_EQ(Touches(), "2Ended ");
}

TEST_F(InputTest, KeyboardAndGamepadHaveTheSameEffect) {
    // Up and S pull the vertical axis in opposite directions, so holding both gives 0. The
    // gamepad's 0.5 is expected to arrive unchanged.
    const struct {
        InputEvents press, release;
        const char* axis;
        float value;
    } axes[] = {
        {{.keys = {{Key::A, true}}}, {.keys = {{Key::A, false}}}, "Horizontal", -1},
        {{.keys = {{Key::Right, true}}}, {.keys = {{Key::Right, false}}}, "Horizontal", 1},
        {{.keys = {{Key::Up, true}, {Key::S, true}}}, {.keys = {{Key::Up, false}, {Key::S, false}}}, "Vertical", 0},
        {{.gamepadAxes = {{"Vertical", 0.5f}}}, {.gamepadAxes = {{"Vertical", 0.0f}}}, "Vertical", 0.5f},
    };
    for (const auto& [press, release, axis, value] : axes) {
        input.QueueEvents(press);
        world.RunFrame();
        // No events arrive in this second frame, so the axis has to keep its value for as long as
        // the key or stick is held.
        world.RunFrame();
        EXPECT_EQ(input.Axis(axis), value);
        input.QueueEvents(release);
        world.RunFrame();
        EXPECT_EQ(input.Axis(axis), 0);
    }
    const struct {
        InputEvents press, release;
    } shots[] = {{{.keys = {{Key::K, true}}}, {.keys = {{Key::K, false}}}},
                 {{.gamepadButtons = {{"Shoot", true}}}, {.gamepadButtons = {{"Shoot", false}}}}};
    for (const auto& [press, release] : shots) {
        input.QueueEvents(press);
        world.RunFrame();
        EXPECT_TRUE(input.WasButtonPressed("Shoot") && input.IsButtonDown("Shoot"));
        // WasButtonPressed holds for one frame only, whereas IsButtonDown lasts until the release.
        world.RunFrame();
        EXPECT_TRUE(!input.WasButtonPressed("Shoot") && input.IsButtonDown("Shoot"));
        input.QueueEvents(release);
        world.RunFrame();
        EXPECT_TRUE(input.WasButtonReleased("Shoot") && !input.IsButtonDown("Shoot"));
    }
    // Unknown names count as not pressed and centred instead of being an error.
    EXPECT_FALSE(input.IsButtonDown("Nothing"));
    EXPECT_EQ(input.Axis("Nothing"), 0);
}

TEST_F(InputTest, ReleasesEverythingWhenFocusIsLost) {
    // One input of each kind is held when the focus goes. No release events follow, so the service
    // has to let go of them itself.
    input.QueueEvents({.touches = {At(0, TouchPhase::Began)},
                       .keys = {{Key::K, true}},
                       .gamepadAxes = {{"Horizontal", 1.0f}},
                       .gamepadButtons = {{"Pass", true}}});
    world.RunFrame();
    world.SetFocused(false);
    world.RunFrame();
    EXPECT_EQ(Touches(), "0Cancelled ");
    EXPECT_FALSE(input.IsButtonDown("Shoot") || input.IsButtonDown("Pass"));
    EXPECT_EQ(input.Axis("Horizontal"), 0);
}

TEST_F(InputTest, TypedTextGoesToTheFocusedField) {
    Object& canvas = world.Create("canvas");
    canvas.AddLayoutRect();
    Object& object = world.Create("field", &canvas);
    object.AddLayoutRect();
    TextField& field = object.Add<TextField>();
    world.RunFrame();
    // No field is being edited yet, so this text is dropped and must not turn up once editing
    // begins.
    input.QueueEvents({.typedText = "lost"});
    world.RunFrame();
    field.BeginEditing();
    // The backspace has to delete the whole é, which takes two bytes in UTF-8: "Ané" becomes "An",
    // and "na" completes "Anna".
    input.QueueEvents({.typedText = "Ané\bna"});
    world.RunFrame();
    EXPECT_EQ(field.Content(), "Anna");
    // Neither the line break nor the x behind it may reach the content, and editing is over after
    // this frame. The back press is seen in this frame and gone in the next.
    input.QueueEvents({.typedText = "\nx", .isBackPressed = true});
    world.RunFrame();
    EXPECT_EQ(field.Content(), "Anna");
    EXPECT_FALSE(field.IsEditing());
    EXPECT_TRUE(input.WasBackPressed());
    world.RunFrame();
    EXPECT_FALSE(input.WasBackPressed());
}

}  // namespace
