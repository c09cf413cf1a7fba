#pragma once

#include "game/control/touch/ButtonControlScheme.h"
#include "game/control/touch/JoystickEventHandler.h"
#include "game/control/touch/OrderHandler.h"
#include "game/control/touch/SwipeControlScheme.h"
#include "game/foundation/windows/GameWindow.h"
#include "game/pitch/contracts/LevelRules.h"
#include "game/pitch/contracts/MatchRules.h"
#include "game/pitch/marks/Sipka.h"

namespace Corvane::KeldarFootball {

class ControlButton;
class PowerBooster;

/// Defines which controls are available in a situation.
struct ControlLayout {
    bool pass = false, shoot = false, special = false, slide = false;
    bool jumpLeft = false, jumpRight = false;  ///< a goalkeeper's dives
    bool move = false;
    bool trick = true;             ///< if false, the special button only sprints and never triggers a trick or slide
    bool sprint = true;            ///< if false, holding the special button also triggers a trick or slide
    bool forceSwipeSlide = false;  ///< allows swipes to trigger a slide even without the special button
    bool forceSwipeFocus = false;  ///< lets a resting finger chase the ball even without shoot button or stick
    bool forceButtons = false;     ///< shows the buttons even with swipe controls
};

enum class TouchTarget { None, Pitch, Controls, Other };

/// Manages the on-screen controls: which of them are available, and which footballer they control. In the settings, the
/// player chooses between buttons (ButtonControlScheme) and gestures (SwipeControlScheme). Both schemes forward the
/// player's input to OrderHandler.
class PlayerInputManager : public GameWindow, public IPlayerInputManager {
public:
    static void Describe(Type<PlayerInputManager>& type);
    /// The scene's controls, or nullptr.
    static PlayerInputManager* Instance() { return instance; }

    bool inputEnabled = true;  ///< if false, stick, buttons and gestures are ignored

    // ---- Controlled footballer ----

    AbstractController* CurrentController() const override { return orderHandler.controller; }
    /// Gives the player control of the footballer who belongs to `controller`, and moves the arrow marker to him.
    void SetCurrentController(AbstractController* controller);
    Sipka* Arrows() const { return sipky; }
    void SetArrows(Sipka* arrows) { sipky = arrows; }
    void SipkyForceUpdate();
    void SetTeams(Team* humanTeam, Team* opposingTeam);
    /// The opponents of `team`, or nullptr if `team` isn't playing.
    Team* OtherTeam(const Team* team) const;

    // ---- Available controls ----

    void SetupControls(const ControlLayout& layout);
    /// Shows the controls for open play or for the current set piece.
    void SwitchByState();
    void LockJoystick(bool locked);
    void SetSwipeClampType(SwipeClampType type) { swipeScheme.allowedDirection = type; }
    void ResetSwipeClampType() { swipeScheme.allowedDirection = SwipeClampType::None; }
    void SetShootMaxPower(float power) { orderHandler.maxShotPower = Clamp01(power); }
    bool IsSwipe() const { return isSwipe; }
    bool HasSlideButton() const { return bool(slideButton); }
    JoystickEventHandler* Joystick() const { return joystick; }

    /// True if the next tap on the pitch will be ignored. Swipes may be ignored as well.
    bool BlockInput() const { return swipeScheme.nextTouchFilter != TouchFilter::All; }
    void SetBlockInput(bool block) { swipeScheme.nextTouchFilter = block ? TouchFilter::None : TouchFilter::All; }
    /// Ignores the next touch if it is a tap. Swipes and long presses still work.
    void IgnoreNextTap() { swipeScheme.nextTouchFilter = TouchFilter::SwipesOnly; }
    /// Cancels all pending orders. Call when an attempt ends, and before play is reset.
    void CancelOrders() { orderHandler.CancelAll(); }
    /// See ButtonControlScheme::ConsumePresses.
    void ConsumePresses(bool countHeldAsNewPresses) { buttonScheme.ConsumePresses(countHeldAsNewPresses); }
    void SwipeTrailForceHide();
    /// The target of a touch that began in this frame. If several touches began, Other takes precedence over Controls,
    /// and Controls over Pitch.
    TouchTarget FindNewTouchTarget() const;
    /// True while any finger is on the stick or a button.
    bool IsAnyControlTouched() const;

    /// Resets the minimum swipe length and the swipe length for full power to their defaults. The overloads set both
    /// lengths, either from positions on the pitch or as fractions of the screen width.
    void UpdateSwipeShotViewportDistances();
    void UpdateSwipeShotViewportDistances(Vec3 from, Vec3 toMin, Vec3 toMax);
    void UpdateSwipeShotViewportDistances(float min, float max);
    /// Sets the swipe length for full power to the distance on the screen between the ball and the crossbar of `goal`.
    /// Applies until the swipe lengths are set again.
    void CalibrateSwipesTo(Branka& goal) { swipeScheme.CalibrateToGoal(goal); }
    float FullPowerSwipeLength(Vec2 direction) const { return swipeScheme.FullPowerSwipeLength(direction); }
    float MinSwipeLength() const { return swipeScheme.MinSwipeLength(); }

    // ---- The stick ----

    void JoyStickEvent() override;
    void GamepadEvent() override;
    void ControllerUp() override;
    float GetX() const { return stick.x; }
    float GetY() const { return stick.y; }

    // ---- Positions that tutorials point at ----

    Vec3 GetPassButtonPosition() const { return PositionOf(passButton); }
    Vec3 GetShootButtonPosition() const { return PositionOf(shootButton); }
    Vec3 GetSlideButtonPosition() const { return PositionOf(slideButton); }
    Vec3 GetSpecialPosition() const { return PositionOf(specialButton); }
    Vec3 GetSwipeSpecialPosition() const { return PositionOf(swipeSpecialButton); }
    Vec3 JoystickAnchorPosition() const { return joystick->BubbleAnchorPosition(); }
    Vec3 PassButtonAnchorPosition() const { return AnchorOf(passButton); }
    Vec3 ShootButtonAnchorPosition() const { return AnchorOf(shootButton); }
    Vec3 SpecialButtonAnchorPosition() const { return AnchorOf(specialButton); }
    Vec3 SwipeSpecialButtonAnchorPosition() const { return AnchorOf(swipeSpecialButton); }
    Vec3 SlideButtonAnchorPosition() const { return AnchorOf(slideButton); }
    Vec3 JumpRightButtonAnchorPosition() const { return AnchorOf(jumpRightButton); }

    /// Raised when a gesture ends, with the action that it triggers (which may be None). Not raised if the finger was
    /// held to chase the ball, or if possession has changed during the gesture.
    Event<const Gesture&, GestureAction>& GestureFinished() { return swipeScheme.GestureFinished; }
    const PassSearch& LastPassSearch() const { return orderHandler.LastPassSearch(); }

    // ---- Used by ButtonControlScheme and SwipeControlScheme ----

    const ControlLayout& Layout() const { return layout; }
    PowerBooster& PowerBar() const { return *powerBooster; }
    bool UsesButtons() const { return !isSwipe || layout.forceButtons; }
    /// True if the player can give orders, which is the case in open play and at set pieces.
    static bool IsAcceptingOrders();
    bool IsFacingPenalty() const;
    bool CanPressPassButton() const { return layout.pass && !IsLockedByKickoff(); }
    bool CanPressShootButton() const {
        return inputEnabled && layout.shoot && !IsLockedByKickoff() && OrderHandler::IsKickAllowed();
    }
    bool CanPressSpecialButton() const { return layout.special && !IsLockedByKickoff(); }
    bool CanPressSlideButton() const { return layout.slide && !IsLockedByKickoff(); }

    void OnCreate() override;
    void OnStart() override;
    void OnDisable() override;
    void OnEnable() override;
    void Update() override;

private:
    static bool IsLockedByKickoff();
    void OnPlayerSwitched(BallOwner* player);
    void OnOwnerChanged(BallOwner* owner);
    void UpdateShootLabel() const;
    void ShowPassMarker(Vec3 point);
    void ShowMarker(Vec3 point, float size);
    void ShowCornerMarker();
    void ApplyStick(Vec2 axes);
    Vec2 AimByKeys(Vec2 axes, const Object& camera);
    void AimSetPiece();
    static bool IsMovementAllowed();
    static Vec3 PositionOf(const ControlButton* button);
    static Vec3 AnchorOf(const ControlButton* button);

    static inline Ref<PlayerInputManager> instance;

    // Child widgets.
    Ref<ControlButton> passButton, shootButton, specialButton, swipeSpecialButton, slideButton;
    Ref<ControlButton> jumpLeftButton, jumpRightButton;
    Ref<JoystickEventHandler> joystick;
    Ref<PowerBooster> powerBooster;
    Ref<SwipeTrail> swipeTrail;
    Ref<Object> tapPointer;  // marks the target of a pass or corner on the pitch
    bool allowSprintDefault = true;
    float speedMagThreshold = 0.5f;  // squared length of the stick input that makes a standing footballer run

    // Teams and the arrow.
    Ref<Team> teamA, teamB;
    Ref<Sipka> sipky;

    // Current state.
    bool isSwipe = false;
    ControlLayout layout{.pass = true, .shoot = true, .special = true, .slide = true, .move = true};

    // The stick.
    Vec2 stick{0};
    float keyTurnTime = 0;        // how long keys have been turning the footballer in place, in seconds
    bool isStickEngaged = false;  // the footballer has started running, and keeps running until the stick is released

    OrderHandler orderHandler;
    ButtonControlScheme buttonScheme{*this, orderHandler};
    SwipeControlScheme swipeScheme{*this, orderHandler};
};

}  // namespace Corvane::KeldarFootball
