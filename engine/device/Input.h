#pragma once

#include <array>

#include "engine/base/Touch.h"
#include "engine/scene/World.h"

namespace Corvane::Engine {

/// The keys that the game and its tools know, whatever the keyboard's layout.
enum class Key {
    A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
    Digit0, Digit1, Digit2, Digit3, Digit4, Digit5, Digit6, Digit7, Digit8, Digit9,
    Left, Right, Up, Down, Space, Enter, Tab, Escape, Backspace, Delete, Shift, Control, Alt,
    F1, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12, Plus, Minus, Comma, Period,
    Count
};

/// What a frame's events from the window, or from a test, come to.
struct InputFrame {
    std::vector<Touch> touches;
    std::vector<Key> keysDown, keysUp;
    std::string typed;  ///< text written on a keyboard
    bool back = false;  ///< the Back key of a phone, Escape on a desk
    std::vector<std::pair<std::string, float>> padAxes;    ///< "Horizontal", "Vertical"
    std::vector<std::pair<std::string, bool>> padButtons;  ///< "Pass", "Shoot", "Special", "Slide": down or up
};

/// Touches, keys and gamepad, as they are in this frame.
///
/// Axes "Horizontal" and "Vertical" (arrows, W A S D, left stick) go from -1 to 1. Buttons: "Pass" (J, A), "Shoot" (K, B),
/// "Special" (L, X), "Slide" (I, Y).
class Input {
public:
    explicit Input(World& world);

    /// What happens at the start of the next frame. The window calls this, or a test.
    void Feed(InputFrame frame);

    const std::vector<Touch>& Touches() const { return touches; }
    bool IsDown(Key key) const { return keys[size_t(key)].isDown; }
    bool WentDown(Key key) const { return keys[size_t(key)].changed && IsDown(key); }
    bool WentUp(Key key) const { return keys[size_t(key)].changed && !IsDown(key); }
    bool BackPressed() const { return back; }

    float Axis(std::string_view name) const;
    bool ButtonDown(std::string_view name) const;
    bool ButtonWentDown(std::string_view name) const;
    bool ButtonWentUp(std::string_view name) const;

    /// With it off, only the first finger counts.
    bool allowsMultiTouch = true;

private:
    struct Switch {
        bool isDown = false, changed = false;
    };
    struct PadButton {
        std::string name;
        Switch state;
    };
    void BeginFrame();

    World& world;
    InputFrame next;
    std::vector<Touch> touches;
    std::array<Switch, size_t(Key::Count)> keys{};
    std::map<std::string, float, std::less<>> padAxes;
    std::map<std::string, Switch, std::less<>> padButtons;
    bool back = false;
};

}  // namespace Corvane::Engine
