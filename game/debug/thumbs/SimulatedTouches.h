#pragma once

#include <deque>
#include <functional>
#include <variant>

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// How quickly and precisely a simulated player touches the screen. Errors are average values and can go in either
/// direction. By default, there are no delays or errors.
struct TouchSkill {
    float reactionDelay = 0, reactionDelayError = 0;  ///< reaction time and its error, in seconds
    float durationError = 0;                          ///< error in the duration of a touch, in seconds
    float positionError = 0;    ///< average distance from the intended point on the pitch, in world units
    float swipeAngleError = 0;  ///< error in the direction of swipes, in degrees
    float stickDelay = 0, stickAngleError = 0;  ///< delay in seconds, error in degrees
    bool isFingerStationary = false;            ///< true if fingers don't follow the pitch when it moves on screen
    static constexpr float kStickErrorDuration = 0.35f;  ///< time until the stick gets a new error, in seconds
};

/// Simulates touches, so that bots can play in headless runs. The touches go through the same device input as real
/// ones. Their timing is based on frames, so they also work while the game is paused.
///
///     SimulatedTouches touches{*this};  // member of a component; its touches end with the component
///
///     Routine Visitor::OpenSettings() {
///         co_await touches.Tap("home/settings");
///         co_await touches.Tap("header/Back", 3);
///         if (!touches.HasSucceeded()) Log::Error("no Back button");  // it could not be touched for 3 s
///     }
///
/// One finger can hold the stick while another one taps.
class SimulatedTouches {
public:
    /// The target of a touch: a UI object, a point in the world or a point on the screen.
    class TouchTarget {
    public:
        /// A UI object. The following overloads take one of its components, or a path that is passed to Find. The path
        /// string must outlive the touch.
        TouchTarget(const Object* object) : value(PointOnObject{object, {}}) {}
        TouchTarget(const Component* component) : TouchTarget(component ? &component->GetObject() : nullptr) {}
        template <class T>
        TouchTarget(const Ref<T>& object) : TouchTarget(object.Get()) {}
        TouchTarget(std::string_view path) : value(path) {}
        TouchTarget(const char* path) : value(std::string_view(path)) {}
        /// A point in the world, such as the ground below a teammate, as seen by the main camera.
        TouchTarget(Vec3 worldPoint) : value(worldPoint) {}
        /// A point on the screen, in layout units from the centre.
        TouchTarget(Vec2 screenPoint) : value(screenPoint) {}

    private:
        friend class SimulatedTouches;
        struct PointOnObject {
            Ref<const Object> object;
            std::optional<Vec2> localPoint;  // if empty, the centre of the object's visible part
        };
        std::variant<std::string_view, PointOnObject, Vec3, Vec2> value;
    };

    explicit SimulatedTouches(Component& owner) : owner(owner) {}

    TouchSkill skill;
    bool HasReactionDelay() const { return skill.reactionDelay > 0; }
    /// True if a point in the world is on screen, even if something covers it.
    bool IsOnScreen(Vec3 worldPoint) const;

    // ---- Queries ----

    /// Finds a visible object by name or path. A path may skip levels of the object hierarchy. If several objects
    /// match, returns the topmost one.
    const Object* FindVisibleObject(std::string_view path) const;
    /// True if the target can be touched now. An object must be visible, enabled and at least partly uncovered. A point
    /// in the world must be on the screen and not covered by a control.
    bool CanTouch(const TouchTarget& target) const { return bool(TouchPointOf(target)); }

    // ---- Touches to await. Each first waits up to `timeout` seconds until its target can be touched ----

    Routine WaitUntilTouchable(TouchTarget target, float timeout = kDefaultTimeout);
    Routine Tap(TouchTarget target, float timeout = kDefaultTimeout) {
        return Touch(target, {}, kTapDuration, timeout);
    }
    Routine Hold(TouchTarget target, float seconds, float timeout = kDefaultTimeout) {
        return Touch(target, {}, seconds, timeout);
    }
    /// Touches the target until `isDone` returns true, but for no longer than `seconds`.
    Routine HoldUntil(TouchTarget target, std::function<bool()> isDone, float seconds,
                      float timeout = kDefaultTimeout) {
        return Touch(target, {}, seconds, timeout, std::move(isDone));
    }
    /// Swipes from one target to another. A swipe on the pitch must start outside the stick's touch area, because it
    /// would otherwise move the stick.
    Routine Swipe(TouchTarget from, TouchTarget to, float seconds, float timeout = kDefaultTimeout) {
        return Touch(from, to, seconds, timeout);
    }
    /// Scrolls the list that contains `target` until the target is visible.
    Routine ScrollIntoView(TouchTarget target, float timeout = kDefaultTimeout);
    /// True if the last awaited touch succeeded.
    bool HasSucceeded() const { return hasSucceeded; }

    // ---- Immediate actions ----

    /// Pushes the stick and holds it there until the next call. x points right, y points up, and a length of 1 is a
    /// full push. If the stick is missing or disabled, keeps trying.
    void PushStick(Vec2 direction);
    void ReleaseStick();
    /// Presses the device's Back key.
    void PressBack();
    /// Types into the focused text field. "\b" deletes a character, "\n" ends the input.
    void TypeText(std::string text);

private:
    static constexpr float kDefaultTimeout = 10, kTapDuration = 0.1f;  // in seconds

    /// The exact point at which a finger would touch the target, or empty if the target can't be touched.
    std::optional<TouchTarget> TouchPointOf(const TouchTarget& target) const;
    const Object* FindObject(const TouchTarget& target) const;
    /// The target's position on the screen in pixels, or empty if the object doesn't exist or the point is behind the
    /// camera.
    std::optional<Vec2> ScreenPositionOf(const TouchTarget& target) const;
    Routine Touch(TouchTarget from, std::optional<TouchTarget> to, float seconds, float timeout,
                  std::function<bool()> isDone = {});
    Routine RunStick();
    /// A random error between -2 * average and 2 * average.
    float RandomError(float average) const;
    TouchTarget AddPositionError(const TouchTarget& target) const;
    /// If isFingerStationary is set, converts a point in the world to its current position on the screen, so that the
    /// finger stays in place when the camera moves. Returns other targets unchanged.
    TouchTarget PinToScreen(const TouchTarget& target) const;
    /// The current direction of the stick, including the simulated player's delay and error.
    Vec2 StickDirection();

    struct StickInput {
        double time;
        Vec2 direction;
    };
    Component& owner;
    bool hasSucceeded = true;
    std::deque<StickInput> stickInputs;  // oldest first; the first input is in effect
    float stickError = 0;                // in degrees
    double stickErrorStartTime = 0;
    Ref<RunningRoutine> stickRoutine;
};

}  // namespace Corvane::KeldarFootball
