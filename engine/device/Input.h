#pragma once

#include <array>
#include <map>

#include "engine/base/Touch.h"
#include "engine/scene/World.h"

namespace Corvane::Engine {

/// The keys that the game and its tools use, independent of the keyboard layout.
enum class Key {
    // clang-format off
    A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
    Digit0, Digit1, Digit2, Digit3, Digit4, Digit5, Digit6, Digit7, Digit8, Digit9,
    Left, Right, Up, Down, Space, Enter, Tab, Escape, Backspace, Delete, Shift, Control, Alt,
    F1, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12, Plus, Minus, Comma, Period,
    Count
    // clang-format on
};

/// Input events since the last frame, in chronological order. Unchanged keys and fingers can be omitted.
struct InputFrame {
    std::vector<Touch> touches = {};
    std::vector<std::pair<Key, bool>> keys = {};                ///< true: down
    std::string typedText = {};                                 ///< "\b" deletes a character, "\n" ends text input
    bool isBackPressed = false;                                 ///< a phone's Back button, or Escape on a desktop
    std::vector<std::pair<std::string, float>> padAxes = {};    ///< "Horizontal", "Vertical": from -1 to 1
    std::vector<std::pair<std::string, bool>> padButtons = {};  ///< the names are listed at Input; true: pressed
};

/// Touches, keys and gamepads in this frame. If a touch or press begins and ends within one frame, its end is reported
/// in the next one. Touches are also passed on to Pointers, typed text to the focused text field.
///
///     Axes: "Horizontal" and "Vertical" (arrows, W A S D, left stick), from -1 to 1.
///     Buttons: "Pass" (J, A), "Shoot" (K, B), "Special" (L, X), "Slide" (I, Y), "Help" (H, left shoulder).
class Input {
public:
    explicit Input(World& world);
    ~Input();

    /// Adds events, which take effect at the start of the next frame. Called by the window and by tests.
    void Feed(const InputFrame& frame);

    const std::vector<Touch>& Touches() const { return touches; }
    /// The number of fingers on the screen that touched down in the last `seconds`, including ignored ones.
    int CountRecentTouches(double seconds) const;
    /// Releases all keys and buttons, and cancels all touches, e.g. when the game loses the focus.
    void ReleaseAll();
    bool IsDown(Key key) const { return keys[size_t(key)].isDown; }
    bool WasPressed(Key key) const { return keys[size_t(key)].WasPressed(); }
    bool WasBackPressed() const { return isBackPressed; }
    /// Any finger, key or button.
    bool WasAnythingPressed() const;

    float Axis(std::string_view name) const;
    bool IsButtonDown(std::string_view name) const { return Button(name).isDown; }
    bool WasButtonPressed(std::string_view name) const { return Button(name).WasPressed(); }
    bool WasButtonReleased(std::string_view name) const { return Button(name).WasReleased(); }
    /// The keyboard letter of a button, e.g. "J" for "Pass", or empty.
    static std::string KeyLabel(std::string_view name);
    /// Whether the player has ever used the arrow keys or W A S D.
    bool HasUsedMovementKeys() const { return hasUsedMovementKeys; }

    /// Real seconds per frame. Longer than Clock::kFrame on a slow display, where fingers keep moving while the world
    /// waits.
    float realFrameTime = float(Clock::kFrameTime);

    /// If false, a new touch cancels the previous one.
    bool allowsMultiTouch = true;

private:
    struct ButtonState {
        bool isDown = false, hasChanged = false;
        bool WasPressed() const { return hasChanged && isDown; }
        bool WasReleased() const { return hasChanged && !isDown; }
        bool WasDown() const { return isDown != hasChanged; }
        /// Returns false if the state has already changed in this frame. The event then waits for the next frame.
        bool TryApply(bool down);
    };

    /// The combined state of a button on keyboard and gamepad.
    ButtonState Button(std::string_view name) const;
    void BeginFrame();
    void ApplyTouches();
    bool TryApply(const Touch& event);
    bool CancelActiveTouch();
    void EnterText(std::string_view typed);

    World& world;
    InputFrame queuedInput;
    std::vector<Touch> touches;
    std::vector<std::pair<int, double>> touchStartTimes;  // id, and time of touching down
    std::array<ButtonState, size_t(Key::Count)> keys{};
    std::map<std::string, float, std::less<>> padAxes;
    std::map<std::string, ButtonState, std::less<>> padButtons;
    bool isBackPressed = false, hasUsedMovementKeys = false;
};

}  // namespace Corvane::Engine
