#pragma once

#include "game/control/touch/Gesture.h"
#include "game/control/touch/GestureAction.h"

namespace Corvane::KeldarFootball {

class Branka;
class OrderHandler;
class PlayerInputManager;
class SwipeTrail;

/// Limits swipes to one direction, such as from right to left. None allows all directions.
enum class SwipeClampType { None, RightLeft, LeftRight, UpDown, DownUp };

/// Which gestures the next touch on the pitch can trigger.
enum class TouchFilter { All, SwipesOnly, None };

/// Implements the gesture controls, which are taps and swipes on the pitch. While a finger rests on the pitch, the
/// footballer chases the ball.
class SwipeControlScheme {
public:
    SwipeControlScheme(PlayerInputManager& inputManager, OrderHandler& orderHandler)
        : inputManager(inputManager), orderHandler(orderHandler) {}

    Ref<SwipeTrail> trail;
    SwipeClampType allowedDirection = SwipeClampType::None;
    TouchFilter nextTouchFilter = TouchFilter::All;
    Event<const Gesture&, GestureAction> GestureFinished;

    /// Sets the on-screen stick. The finger that holds it is ignored by gestures.
    void SetJoystick(JoystickEventHandler* joystick) { gestureRecognizer.joystick = joystick; }
    void Update();
    /// Sets the minimum length of a swipe and the length of a swipe with full power, as fractions of the screen width.
    void SetSwipeLengths(float minLength, float lengthAtFullPower);
    /// Sets the swipe length for full power to the distance on the screen between the ball and the crossbar of `goal`.
    void CalibrateToGoal(Branka& goal);
    /// The length of a swipe with full power in this direction, as a fraction of the screen width.
    float FullPowerSwipeLength(Vec2 direction) const;
    float MinSwipeLength() const { return gestureRecognizer.minSwipeLength; }

private:
    using GestureHandler = void (SwipeControlScheme::*)(const Gesture&);

    /// A touch that started play or closed the help bubble, and therefore doesn't count as a gesture.
    struct ConsumedTouch {
        Gesture gesture;
        bool canBecomeSwipe = false;
    };

    float MaxGestureDuration() const;
    bool IsInputBlocked() const;
    std::optional<Vec2> BallScreenPosition() const;
    void BeginGesture();
    void CancelGesture();
    void StopGestureEffects();

    void StoreInterruptedTouch(std::span<const Touch> touches);
    const Touch* FindHeldTouch(const Gesture& gesture, std::span<const Touch> touches) const;
    void ResumeInterruptedTouch(std::span<const Touch> touches);
    void ResumeConsumedTouch(std::span<const Touch> touches);

    bool CanKick() const;
    bool CanShoot() const;
    void BeginPowerBar();
    void UpdatePowerBar();
    static bool IsOpposingSetPiece();
    bool CanChase() const;
    void UpdateChase();
    void UpdateTrail();
    bool ShouldShowTrail() const;

    bool IsAwayFromTeammates(const Gesture& tap) const;
    bool WasMeantToWinBall(const Gesture& gesture) const;
    bool IsOutdated(const Gesture& gesture) const;
    void FinishGesture(const Gesture& gesture);
    bool IsDirectionAllowed(const Gesture& gesture) const;
    GestureSituation CurrentSituation() const;
    std::optional<Vec3> TappedPoint(const Gesture& tap) const;

    void Dive(const Gesture& gesture);
    void TakeSetPiece(const Gesture& gesture);
    void SwipeGoalKick(const Gesture& gesture);
    void Pass(const Gesture& gesture);
    void PassFirstTime(const Gesture& gesture);
    void SwitchPlayer(const Gesture& gesture);
    void Shoot(const Gesture& gesture);
    void ShootFirstTime(const Gesture& gesture);
    float SwipePower(const Gesture& gesture) const;
    void Slide(const Gesture& gesture);

    PlayerInputManager& inputManager;
    OrderHandler& orderHandler;
    GestureRecognizer gestureRecognizer{World::Get()};
    bool hadPossessionAtStart = false;  // the player's team had the ball when the finger came down
    bool isChargingPower = false;       // the power bar fills with the swipe
    bool isChasing = false;
    ConsumedTouch consumedTouch;
    Gesture interruptedTouch;  // a touch that was in progress when the ball went out of play, or that has started since
    // Real times at which the controlled footballer last had the ball, at which he last didn't have it, and at which
    // the opponents last had it. -1 means never.
    double lastTimeWithBall = -1, lastTimeWithoutBall = -1, lastTimeOpponentsHadBall = -1;
    float fullPowerLength = 0.4f;
    Ref<Branka> calibrationGoal;
};

}  // namespace Corvane::KeldarFootball
