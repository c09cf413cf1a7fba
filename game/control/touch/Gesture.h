#pragma once

#include <optional>
#include <span>

#include "engine/ui/Pointer.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

class JoystickEventHandler;

/// What one finger has done on the grass so far. Points are pixels of the screen.
struct Gesture {
    int finger = -1;  ///< -1: there is none
    Vec2 start{0}, end{0};
    Vec2 swipeStart{0};    ///< where it became a swipe
    bool isSwipe = false;  ///< it went further than a tap may
    float seconds = 0;     ///< of real time
    float travel = 0;      ///< 1 is a third of the screen
    bool IsTracked() const { return finger != -1; }
};

/// What became of the gesture in this frame.
enum class TouchState {
    Unknown,  ///< nothing
    Begin,
    End,
    Drag,      ///< it goes on, moving or not
    Cancelled  ///< the system took the finger away: it means nothing
};

/// Reads gestures from touches, one at a time; another finger may hold the stick meanwhile. It knows where fingers are,
/// not what they mean: see GestureMeaning.h.
class GestureScanner {
public:
    explicit GestureScanner(World& world) : world(world) {}

    Ref<JoystickEventHandler> joystick;
    float swipeDistance = 0.05f;    ///< what makes a touch a swipe, as a share of the screen's width
    bool measuresByHeight = false;  ///< travel counts in heights of the screen instead of widths

    /// Reads the touches of a frame. With `endsNow` the gesture ends even though its finger still rests.
    TouchState Scan(std::span<const Touch> touches, bool endsNow);
    const Gesture& Current() const { return gesture; }
    /// The current gesture, which is over with that.
    Gesture Take() { return std::exchange(gesture, {}); }
    /// While nothing else counts: the stick keeps its finger, and steers as soon as somebody listens.
    void Rest(std::span<const Touch> touches);
    /// A finger in the stick's zone is no tap.
    void GrantStick();

    /// Between two points of the screen, as a share of its width.
    static float ViewportDistance(Vec2 from, Vec2 to, Vec2 screen) { return glm::distance(from, to) / screen.x; }

private:
    /// A finger on the stick's zone is a tap if it is lifted soon, and the stick otherwise.
    struct StickRequest {
        double time;  // of the game
        Vec2 position;
    };
    TouchState Read(const Touch& touch, bool endsNow);
    TouchState Begin(const Touch& touch);
    TouchState Follow(const Touch& touch, bool endsNow);
    TouchState FollowStick(const Touch& touch);
    TouchState LiftFromStick(const Touch& touch);
    bool TakesStick(const Touch& touch);
    bool IsStickRequestYoung() const;
    void Measure();

    World& world;
    Gesture gesture;
    int stickFinger = -1;
    std::optional<StickRequest> request;
};

}  // namespace Corvane::KeldarFootball
