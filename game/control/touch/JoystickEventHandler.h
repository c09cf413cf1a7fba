#pragma once

#include "engine/ui/Widgets.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

class AbstractController;

/// Receives the stick's events. Implemented by PlayerInputManager.
class IPlayerInputManager {
public:
    virtual ~IPlayerInputManager() = default;
    virtual void JoyStickEvent() = 0;
    virtual void GamepadEvent() = 0;
    virtual AbstractController* CurrentController() const = 0;
    virtual void ControllerUp() = 0;
};

/// The on-screen stick for the left thumb. Its base moves to the point where the finger touches down. While the stick
/// isn't touched, reports keyboard and gamepad input instead.
class JoystickEventHandler : public Component, public PressHandler {
public:
    static void Describe(Type<JoystickEventHandler>& type);

    bool inputEnabled = true;
    bool useFPSAgnosticInput = true;  ///< reports at `updateFrequencyFPS` instead of every frame
    int updateFrequencyFPS = 30;
    bool useDelayedPointerUp = false;  ///< delays releases, because the finger may only have lost contact briefly

    void SetInputManager(IPlayerInputManager* manager) { inputManager = manager; }

    // ---- The stick. Positions are in screen pixels. ----

    void DoOnPointerDown(Vec2 position);
    void DoOnDrag(Vec2 position);
    /// Releases the stick. If `useDelayedPointerUp` is set, this takes effect after a short delay, unless `force` is
    /// true or the stick is locked.
    void DoOnPointerUp(bool force);
    /// The current input from the stick, keyboard or gamepad: x points right, y points up. The length is at most 1,
    /// except for keyboard input, where it can be larger.
    Vec2 Axes() const { return axes; }
    /// The distance that the knob moves in a full push, in layout units.
    float Range() const { return range; }
    bool IsJoystickEvent() const { return joystickEvent; }
    /// True if the stick is pushed far enough to make a standing footballer run in a match.
    bool IsPushedFar() const;
    bool DelayedPointerUp() const { return delayedReleaseTime.has_value(); }
    /// Locks the stick for aiming, so that releases take effect without delay. With swipe controls, the base of the
    /// stick also stays in place, because the area around it is used for swipes.
    void Lock(bool locked);
    bool IsInStickZone(Vec2 position) const;
    bool IsInTouchZone(Vec2 position) const;
    /// True if a position is in the area where a finger can grab the stick, even while the stick is hidden.
    bool CanGrabStickAt(Vec2 position) const;
    Vec3 BubbleAnchorPosition() const;

    // ---- Gamepad and keyboard ----

    void GamePadDown() { gamepadEvent |= inputEnabled; }
    void GamePadUp();
    void ControllerUp();

    void OnCreate() override;
    void OnStart() override;
    void OnDisable() override;
    void Update() override;
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;

private:
    struct StickTouch {
        int finger = -1;
        Vec2 position{0};    ///< last known position on the screen
        Rect visibleArea{};  ///< visible area of the screen at the time of `position`
        Vec2 origin{0};      ///< centre of the stick's base, if this finger has the stick
        Vec2 push{0};        ///< offset from `origin`, where 1 is a full push
    };
    bool IsBaseFixed() const { return isLocked && isSwipe; }
    void UpdateTouch(StickTouch& finger, Vec2 position) const;
    void Release();
    void FollowFinger();
    void ChooseFinger();
    void UpdateDelayedRelease();
    void SendStickEvent();
    void ReadGamepad();
    bool IsPushSettling(Vec2 push);

    Ref<IPlayerInputManager> inputManager;
    Ref<Object> base, knob, bubbleAnchorPoint;
    Ref<Graphic> joystickRaycaster;      // accepts touches in the whole zone
    Ref<Graphic> joystickBaseRaycaster;  // accepts touches on the base only, while the base is fixed
    float range = 85;

    Vec2 restPosition{0};  // resting position of the base, relative to its anchor
    Vec2 axes{0};
    bool isSwipe = false;  // swipe controls are active: SwipeControlScheme moves the stick instead of pointer events
    bool isLocked = false;
    bool joystickEvent = false, gamepadEvent = false;
    StickTouch activeTouch;                   // the finger on the stick
    std::vector<StickTouch> otherTouches;     // other fingers that could take over the stick
    std::optional<float> delayedReleaseTime;  // seconds since a release that hasn't taken effect yet
    float frequencyDelta = 0, updatePeriod = 0;
    Vec2 gamepadPush{0};  // latest keyboard or gamepad input, which may not have been applied yet; zero if it is weak
    float gamepadPushAge = 0;  // seconds since gamepadPush changed
};

}  // namespace Corvane::KeldarFootball
