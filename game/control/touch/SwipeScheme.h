#pragma once

#include "game/control/touch/Gesture.h"
#include "game/control/touch/GestureMeaning.h"

namespace Corvane::KeldarFootball {

class Branka;
class Orders;
class PlayerInputManager;
class SwipeTrail;

/// The only direction in which swipes count, or None for all.
enum class SwipeClampType { None, RightLeft, LeftRight, UpDown, DownUp };

/// What the next touch on the grass may do.
enum class NextTouch { All, OnlySwipe, Nothing };

/// What taps and swipes on the grass mean. While a finger rests on the grass, the footballer chases whoever has the
/// ball.
class SwipeScheme {
public:
    SwipeScheme(PlayerInputManager& controls, Orders& orders) : controls(controls), orders(orders) {}

    Ref<SwipeTrail> trail;
    SwipeClampType clamp = SwipeClampType::None;
    NextTouch next = NextTouch::All;
    Event<const Gesture&, GestureOrder> Done;

    /// The stick, whose finger is no gesture.
    void Begin(JoystickEventHandler* joystick) { gestures.joystick = joystick; }
    void Update();
    /// How long the shortest swipe is that counts, and one with full power.
    void SetLengths(float shortest, float full);
    /// Gives full power to each swipe that leads from the ball to the crossbar of a goal, in whatever direction.
    void MeasureTo(Branka& goal);
    /// How long a swipe in that direction has full power, as a share of the screen's width.
    float FullLength(Vec2 way) const;
    float ShortestLength() const { return gestures.swipeDistance; }

private:
    using Deed = void (SwipeScheme::*)(const Gesture&);

    /// A touch that has begun play, or closed the help.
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
    const Touch* Resting(const Gesture& aside, std::span<const Touch> touches) const;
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
    bool wasOurs = false;     // the ball, as the finger came down
    bool isMeasured = false;  // the power bar grows with the swipe
    bool isChasing = false;
    Spent spent;
    Gesture interrupted;  // pressed as the ball went out, or came down since
    // When the steered footballer last had the ball, when he last had it not, and when they had it, in real time.
    double hadBall = -1, lackedBall = -1, opponentsHadIt = -1;
    float fullLength = 0.4f;
    Ref<Branka> measuredTo;
};

}  // namespace Corvane::KeldarFootball
