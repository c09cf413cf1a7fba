#pragma once

#include "game/control/touch/PressAction.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

class ControlButton;
class OrderHandler;
class PlayerInputManager;
class Team;

/// Handles the on-screen buttons, and the keys and gamepad buttons of the same names. Each press is assigned an action
/// (see PressAction.h), which is performed on release unless the button's action has changed by then. The longer a
/// button is held, the harder the kick.
class ButtonControlScheme {
public:
    ButtonControlScheme(PlayerInputManager& inputManager, OrderHandler& orderHandler)
        : inputManager(inputManager), orderHandler(orderHandler) {}

    /// Connects an on-screen button to its action. `name` is "Pass", "Shoot", "Special", "Slide", "DiveLeft" or
    /// "DiveRight". The first four are also the names of keys.
    void BindButton(ControlButton* button, std::string_view name);
    void HandleKeys();
    /// Prevents buttons that are currently held from starting a kick. Called when a pending pass or shot has started.
    void CancelKicks() { passPress = shootPress = slidePress = {}; }
    /// Discards presses that ended without a click, because the thumb slid off the button or the button was hidden.
    void UpdatePresses();
    /// Call when a button press has started play, so that the press has no other effect. Buttons that are still held
    /// after a quarter of a second make the footballer sprint or chase the ball. If `countHeldAsNewPresses` is true,
    /// they then count as newly pressed.
    void ConsumePresses(bool countHeldAsNewPresses);
    bool IsChargingKick() const { return shootPress.isCharging || passPress.isCharging; }

private:
    struct Press {
        PressAction action = PressAction::None;
        double pressTime = 0;        // real time of the press
        float duration = 0;          // how long the button has been held, excluding the first and last frame
        bool isCharging = false;     // the power bar is filling
        bool hasChasedBall = false;  // the footballer has chased the ball during this press
        bool IsDown() const { return action != PressAction::None; }
        /// True if holding the button charges a kick once the footballer has the ball.
        bool CanChargeKick() const;
        /// True if the button hasn't been held for longer than a tap.
        bool IsTap() const;
    };

    struct Binding;
    using Handler = void (ButtonControlScheme::*)(const Binding&);
    struct Binding {
        std::string_view name;
        Handler onDown, onHeld;
        Handler onReleased;  // called when the thumb is lifted or slides off
        Handler onClick;
        Press ButtonControlScheme::*press = nullptr;
        PressAction ButtonActions::*action = nullptr;
        bool (PlayerInputManager::*canPress)() const = nullptr;
    };
    static const Binding kBindings[];

    struct ConsumedPress {
        const Binding* binding;
        double resumeTime;      // real time from which the button counts as held
        bool countsAsNewPress;  // if true, the button then counts as newly pressed
    };

    void Invoke(const Binding& binding, Handler handler);
    const Binding& EffectiveBinding(const Binding& key) const;
    bool IsHeld(std::string_view name) const;
    void ResumeConsumedPresses();

    void TrackPossession();
    bool HasPossessionJustChanged(double reaction) const;
    bool IsStillChasing() const;
    BallPossession CurrentPossession() const;
    PressAction CurrentActionOf(const Binding& binding) const;
    void BeginPress(const Binding& binding);
    Press EndPress(const Binding& binding);
    bool IsAvailable(const Binding& binding) const;
    bool IsReady(const Binding& binding) const;

    void OnKickDown(const Binding& binding);
    void OnKickHeld(const Binding& binding);
    void HidePowerBar(const Binding&);
    void OnPassClick(const Binding& binding);
    void OnShootClick(const Binding& binding);
    bool CanKick(const Binding& binding) const;
    bool CanKickLate(const Press& press) const;
    bool IsQueuedAfterTrick(const Press& press) const;
    void StartCharging(Press& press);
    bool ChargeKick(const Press& press);
    float ShotPower() const;

    void OnSpecialDown(const Binding& binding);
    void OnSpecialHeld(const Binding& binding);
    void StopSprint(const Binding&);
    void OnSpecialClick(const Binding& binding);

    void OnDiveDown(const Binding&);
    void OnDiveHeld(const Binding& binding);
    void OnDiveReleased(const Binding&);
    void DiveLeft(const Binding&) { Dive(true); }
    void DiveRight(const Binding&) { Dive(false); }
    void Dive(bool toLeft);

    PlayerInputManager& inputManager;
    OrderHandler& orderHandler;
    std::vector<std::pair<std::string_view, Ref<ControlButton>>> buttons;
    std::vector<ConsumedPress> consumedPresses;
    Press passPress, shootPress, specialPress, slidePress;
    const Team* lastTeamWithBall = nullptr;
    double possessionChangeTime = -1;  // when the other team took the ball, in real time
    double divePressTime = -1;         // when the currently held dive button was pressed, in real time
    double lastChaseTime = -1;         // when Shoot was last held to chase the ball, in real time
};

}  // namespace Corvane::KeldarFootball
