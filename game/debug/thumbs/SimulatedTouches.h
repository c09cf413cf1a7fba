#pragma once

#include <deque>
#include <functional>
#include <variant>

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// How fast and how precisely a simulated player touches the screen. Errors are averages and go in either direction. By
/// default, there are none.
struct Skill {
    float delay = 0, delaySpread = 0;       ///< reaction time and its error, in seconds
    float hold = 0;                         ///< error in the duration of a touch, in seconds
    float tap = 0;                          ///< average distance from the intended point on the pitch, in world units
    float swipe = 0;                        ///< error in degrees
    float stickDelay = 0, stickAim = 0;     ///< delay in seconds, error in degrees
    bool isFingerStationary = false;        ///< fingers don't follow the pitch when it moves on the screen
    static constexpr float kHabit = 0.35f;  ///< seconds after which the stick gets a new error
};

/// Simulated touches for bots that play in headless runs. They use the same device input as real touches. They are
/// timed by frames, so they also work while the game is paused.
///
///     SimulatedTouches thumbs{*this};  // member of a component; its touches end with the component
///
///     Routine Visitor::OpenSettings() {
///         co_await thumbs.Tap("home/settings");
///         co_await thumbs.Tap("header/Back", 3);
///         if (!thumbs.HasSucceeded()) Log::Error("no Back button");  // it could not be touched for 3 s
///     }
///
/// One thumb can hold the stick while the other one taps.
class SimulatedTouches {
public:
    /// The target of a touch: a UI object, a point in the world or a point on the screen.
    class Place {
    public:
        /// A UI object, one of its components, or a path for Find. The path string must outlive the touch.
        Place(const Object* object) : what(Thing{object, {}}) {}
        Place(const Component* component) : Place(component ? &component->GetObject() : nullptr) {}
        template <class T>
        Place(const Ref<T>& object) : Place(object.Get()) {}
        Place(std::string_view path) : what(path) {}
        Place(const char* path) : what(std::string_view(path)) {}
        /// A point in the world as seen by the main camera, such as the ground below a teammate.
        Place(Vec3 position) : what(position) {}
        /// A point on the screen, in layout units from the centre.
        Place(Vec2 point) : what(point) {}

    private:
        friend class SimulatedTouches;
        struct Thing {
            Ref<const Object> object;
            std::optional<Vec2> at;  // if empty, the centre of its visible part
        };
        std::variant<std::string_view, Thing, Vec3, Vec2> what;
    };

    explicit SimulatedTouches(Component& owner) : owner(owner) {}

    Skill skill;
    bool IsClumsy() const { return skill.delay > 0; }
    /// True if a point in the world is on the screen. It may be covered.
    bool CanSee(Vec3 point) const;

    // ---- Queries ----

    /// Finds a visible object by name or path. The names in a path may be any number of levels apart. If several
    /// objects match, returns the topmost one.
    const Object* Find(std::string_view path) const;
    /// True if a touch would reach the target now. An object must be visible, enabled and at least partly uncovered. A
    /// point in the world must be on the screen and not covered by a control.
    bool CanTouch(const Place& target) const { return bool(TouchPointOf(target)); }

    // ---- Touches to await. Each first waits up to `timeout` seconds until its target can be touched ----

    Routine Await(Place target, float timeout = kPatience);
    Routine Tap(Place target, float timeout = kPatience) { return Touch(target, {}, kTap, timeout); }
    Routine Hold(Place target, float seconds, float timeout = kPatience) { return Touch(target, {}, seconds, timeout); }
    /// Holds until `isDone` returns true, but no longer than `seconds`.
    Routine HoldUntil(Place target, std::function<bool()> isDone, float seconds, float timeout = kPatience) {
        return Touch(target, {}, seconds, timeout, std::move(isDone));
    }
    /// Swipes from one target to another. A swipe on the pitch must start outside the stick's touch area, otherwise it
    /// moves the stick.
    Routine Swipe(Place from, Place to, float seconds, float timeout = kPatience) {
        return Touch(from, to, seconds, timeout);
    }
    /// Scrolls the list that contains `target` until it is visible.
    Routine Reveal(Place target, float timeout = kPatience);
    /// True if the last touch that was awaited succeeded.
    bool HasSucceeded() const { return worked; }

    // ---- Immediate actions ----

    /// Moves the stick and holds it there until the next call. x is right, y is up, and a length of 1 is a full push.
    /// If the stick is missing or disabled, the thumb keeps trying.
    void PushStick(Vec2 direction);
    void ReleaseStick();
    /// Presses the Back key of the device.
    void PressBack();
    /// Types into the focused text field. "\b" deletes a character, "\n" ends the input.
    void Write(std::string text);

private:
    static constexpr float kPatience = 10, kTap = 0.1f;  // in seconds

    /// The exact point where a finger would touch the target. Empty if the target can't be touched.
    std::optional<Place> TouchPointOf(const Place& target) const;
    const Object* ThingAt(const Place& target) const;
    /// In pixels. Empty if the object does not exist.
    std::optional<Vec2> OnScreen(const Place& target) const;
    Routine Touch(Place from, std::optional<Place> to, float seconds, float timeout, std::function<bool()> isDone = {});
    Routine HoldStick();
    /// A random error between minus and plus twice the average.
    float RandomError(float average) const;
    Place Beside(const Place& target) const;
    /// With isFingerStationary, converts a point in the world to its position on the screen, so that the finger doesn't
    /// follow the pitch. Returns any other target unchanged.
    Place PinToScreen(const Place& target) const;
    /// The current direction of the stick, including the player's delay and error.
    Vec2 StickDirection();

    struct StickInput {
        double time;
        Vec2 way;
    };
    Component& owner;
    bool worked = true;
    std::deque<StickInput> pushes;  // the first one is in effect
    float stickError = 0;           // in degrees
    double stickErrorSince = 0;
    Ref<RunningRoutine> pushing;
};

}  // namespace Corvane::KeldarFootball
