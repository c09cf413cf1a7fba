#pragma once

#include <array>
#include <map>

#include "engine/base/Touch.h"
#include "engine/scene/World.h"

namespace Corvane::Engine {

/// Physical keys, identified by their position on the keyboard, not by the character that they type.
enum class Key {
    // clang-format off
    A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
    Digit0, Digit1, Digit2, Digit3, Digit4, Digit5, Digit6, Digit7, Digit8, Digit9,
    Left, Right, Up, Down, Space, Enter, Tab, Escape, Backspace, Delete, Shift, Control, Alt,
    F1, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12, Plus, Minus, Comma, Period,
    Count
    // clang-format on
};

/// Input events since the previous frame, in chronological order. Keys and fingers whose state hasn't changed can be
/// omitted.
struct InputEvents {
    std::vector<Touch> touches = {};
    std::vector<std::pair<Key, bool>> keys = {};  ///< true: pressed, false: released
    std::string typedText = {};                   ///< "\b" deletes a character, "\n" ends text input
    bool isBackPressed = false;                   ///< a phone's Back button, Escape, or Back or Start on a gamepad
    std::vector<std::pair<std::string, float>> gamepadAxes = {};  ///< "Horizontal" and "Vertical", from -1 to 1
    /// Names of buttons (see Input), and whether they were pressed (true) or released (false)
    std::vector<std::pair<std::string, bool>> gamepadButtons = {};
};

/// Provides the touches, keys and gamepad input of the current frame. If a touch or key press begins and ends within
/// one frame, its end is reported in the next frame. Touches are also forwarded to PointerInput, and typed text to the
/// focused text field.
///
///     Axes: "Horizontal" and "Vertical" (arrow keys, WASD, left stick, D-pad), from -1 to 1.
///     Buttons: "Pass" (J, A), "Shoot" (K, B), "Special" (L, X), "Slide" (I, Y), "Help" (H, left shoulder).
class Input {
public:
    explicit Input(World& world);
    ~Input();

    /// Queues events that take effect at the start of the next frame. Called by the window, bots and tests.
    void QueueEvents(const InputEvents& events);

    const std::vector<Touch>& Touches() const { return touches; }
    /// The number of fingers on the screen that touched down within the last `maxAge` seconds, including touches that
    /// the game ignores.
    int CountRecentTouches(double maxAge) const;
    /// Releases all keys and buttons and cancels all touches, e.g. when the game loses focus.
    void ReleaseAll();
    bool IsKeyDown(Key key) const { return keys[size_t(key)].isDown; }
    bool WasKeyPressed(Key key) const { return keys[size_t(key)].WasPressed(); }
    bool WasBackPressed() const { return isBackPressed; }
    /// Whether any finger, key or button was pressed in this frame.
    bool WasAnythingPressed() const;

    float Axis(std::string_view name) const;
    bool IsButtonDown(std::string_view name) const { return GetButtonState(name).isDown; }
    bool WasButtonPressed(std::string_view name) const { return GetButtonState(name).WasPressed(); }
    bool WasButtonReleased(std::string_view name) const { return GetButtonState(name).WasReleased(); }
    /// The name of the key for a button, e.g. "J" for "Pass", or an empty string if it has none.
    static std::string KeyLabel(std::string_view buttonName);
    /// Whether the player has used the arrow keys or WASD since the game started.
    bool HasUsedMovementKeys() const { return hasUsedMovementKeys; }

    /// The real duration of a simulated frame in seconds, for measuring gestures. Longer than Clock::kFrameTime if the
    /// game is running slowly.
    float measuredFrameTime = float(Clock::kFrameTime);

    /// Whether several fingers can touch the screen at once. If false, a new touch cancels the previous one.
    bool allowsMultiTouch = true;

private:
    struct ButtonState {
        bool isDown = false, hasChanged = false;
        bool WasPressed() const { return hasChanged && isDown; }
        bool WasReleased() const { return hasChanged && !isDown; }
        bool WasDownLastFrame() const { return isDown != hasChanged; }
        /// Applies a press or a release. Returns false if the event has to wait for the next frame, because the state
        /// has already changed in this one.
        bool TryApply(bool isPressed);
    };

    /// The combined state of a button on the keyboard and on all gamepads.
    ButtonState GetButtonState(std::string_view name) const;
    void BeginFrame();
    void ApplyTouches();
    bool TryApplyTouch(const Touch& event);
    bool CancelActiveTouch();
    void EnterText(std::string_view typed);

    World& world;
    InputEvents queuedInput;
    std::vector<Touch> touches;
    std::vector<std::pair<int, double>> touchStartTimes;  // finger id and touch-down time
    std::array<ButtonState, size_t(Key::Count)> keys{};
    std::map<std::string, float, std::less<>> gamepadAxes;
    std::map<std::string, ButtonState, std::less<>> gamepadButtons;
    bool isBackPressed = false, hasUsedMovementKeys = false;
};

}  // namespace Corvane::Engine
