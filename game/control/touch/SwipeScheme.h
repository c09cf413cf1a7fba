#pragma once

#include "game/control/touch/Gesture.h"
#include "game/control/touch/GestureMeaning.h"

namespace Corvane::KeldarFootball {

class Branka;
class Orders;
class PlayerInputManager;
class SwipeTrail;

/// The only direction in which swipes count, or None if all do.
enum class SwipeClampType { None, RightLeft, LeftRight, UpDown, DownUp };

/// Limits the effect of the next touch on the grass.
enum class NextTouch { All, OnlySwipe, Nothing };

/// Handles taps and swipes on the grass. While a finger rests on the grass, the footballer chases whoever has the ball.
class SwipeScheme {
public:
    SwipeScheme(PlayerInputManager& controls, Orders& orders) : controls(controls), orders(orders) {}

    Ref<SwipeTrail> trail;
    SwipeClampType clamp = SwipeClampType::None;
    NextTouch next = NextTouch::All;
    Event<const Gesture&, GestureOrder> Done;

    /// Sets the stick. The finger that holds it makes no gestures.
    void Begin(JoystickEventHandler* joystick) { gestures.joystick = joystick; }
    void Update();
    /// Sets the minimum length of a swipe, and the length for full power.
    void SetLengths(float shortest, float full);
    /// Gives full power to swipes as long as the distance from the ball to the crossbar of a goal.
    void MeasureTo(Branka& goal);
    /// The length for full power in this direction, as a share of the screen's width.
    float FullLength(Vec2 direction) const;
    float ShortestLength() const { return gestures.swipeDistance; }

private:
    using Deed = void (SwipeScheme::*)(const Gesture&);

    /// A touch that has started play or closed the help.
    struct Spent {
        Gesture touch;
        bool maySwipe = false;
    };

    float LongestRest() const;
    bool IsBlocked() const;
    std::optional<Vec2> BallToKick() const;
    void BeginGesture();
    void Abandon();
    void Release();

    void KeepPress(std::span<const Touch> touches);
    const Touch* Resting(const Gesture& press, std::span<const Touch> touches) const;
    void PressOn(std::span<const Touch> touches);
    void WakeSpentTouch(std::span<const Touch> touches);

    bool MayKick() const;
    bool CanShoot() const;
    void BeginPower();
    void UpdatePower();
    static bool IsTheirSetPiece();
    bool MayChase() const;
    void Chase();
    void UpdateTrail();
    bool MayTrail() const;

    bool IsForNobody(const Gesture& tap) const;
    bool IsToWinBall(const Gesture& gesture) const;
    bool IsOutdated(const Gesture& gesture) const;
    void Finish(const Gesture& gesture);
    bool FitsClamp(const Gesture& gesture) const;
    GestureSituation Situation() const;
    static bool CanSwipeGoalKick();
    std::optional<Vec3> PlaceOf(const Gesture& tap) const;

    void Dive(const Gesture& gesture);
    void TakeSetPiece(const Gesture& gesture);
    void SwipeGoalKick(const Gesture& gesture);
    void Pass(const Gesture& gesture);
    void PassFirstTime(const Gesture& gesture);
    void Switch(const Gesture& gesture);
    void Shoot(const Gesture& gesture);
    void ShootFirstTime(const Gesture& gesture);
    float PowerOf(const Gesture& gesture) const;
    void Slide(const Gesture& gesture);

    PlayerInputManager& controls;
    Orders& orders;
    GestureScanner gestures{World::Get()};
    bool wasOurs = false;     // the player's team had the ball when the finger came down
    bool isMeasured = false;  // the power bar fills with the swipe
    bool isChasing = false;
    Spent spent;
    Gesture interrupted;  // was pressing when the ball went out, or has come down since
    // In real time: when the controlled footballer last had the ball, when he last didn't have it, and when the
    // opponents last had it.
    double hadBall = -1, lackedBall = -1, opponentsHadIt = -1;
    float fullLength = 0.4f;
    Ref<Branka> measuredTo;
};

}  // namespace Corvane::KeldarFootball
