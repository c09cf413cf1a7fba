#include "game/control/touch/ButtonControlScheme.h"

#include "engine/device/Input.h"
#include "game/control/touch/PlayerInputManager.h"
#include "game/control/touch/Reaction.h"
#include "game/control/widgets/ControlButton.h"
#include "game/control/widgets/PowerBooster.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/footballer/SoccerPlayer.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball {

const ButtonControlScheme::Binding ButtonControlScheme::kBindings[] = {
    {"Shoot", &ButtonControlScheme::OnKickDown, &ButtonControlScheme::OnKickHeld, &ButtonControlScheme::HidePowerBar,
     &ButtonControlScheme::OnShootClick, &ButtonControlScheme::shootPress, &ButtonActions::shoot,
     &PlayerInputManager::CanPressShootButton},
    {"Pass", &ButtonControlScheme::OnKickDown, &ButtonControlScheme::OnKickHeld, &ButtonControlScheme::HidePowerBar,
     &ButtonControlScheme::OnPassClick, &ButtonControlScheme::passPress, &ButtonActions::pass,
     &PlayerInputManager::CanPressPassButton},
    {"Slide", &ButtonControlScheme::OnKickDown, &ButtonControlScheme::OnKickHeld, &ButtonControlScheme::HidePowerBar,
     &ButtonControlScheme::OnPassClick, &ButtonControlScheme::slidePress, &ButtonActions::slide,
     &PlayerInputManager::CanPressSlideButton},
    {"Special", &ButtonControlScheme::OnSpecialDown, &ButtonControlScheme::OnSpecialHeld,
     &ButtonControlScheme::StopSprint, &ButtonControlScheme::OnSpecialClick, &ButtonControlScheme::specialPress,
     &ButtonActions::special, &PlayerInputManager::CanPressSpecialButton},
    {"DiveLeft", &ButtonControlScheme::OnDiveDown, &ButtonControlScheme::OnDiveHeld,
     &ButtonControlScheme::OnDiveReleased, &ButtonControlScheme::DiveLeft},
    {"DiveRight", &ButtonControlScheme::OnDiveDown, &ButtonControlScheme::OnDiveHeld,
     &ButtonControlScheme::OnDiveReleased, &ButtonControlScheme::DiveRight},
};

// ---- Input sources ----

void ButtonControlScheme::BindButton(ControlButton* button, std::string_view name) {
    if (!button) return;
    const Binding& binding = *std::ranges::find(kBindings, name, &Binding::name);
    const auto makeDelegate = [this, &binding](Handler handler) -> ControlButton::Delegate {
        if (!handler) return {};
        return [this, &binding, handler] { Invoke(binding, handler); };
    };
    button->SetDownDelegate(makeDelegate(binding.onDown));
    button->SetHoldDelegate(makeDelegate(binding.onHeld));
    button->SetUpDelegate(makeDelegate(binding.onReleased));
    button->SetExitDelegate(makeDelegate(binding.onReleased));
    button->SetClickDelegate(makeDelegate(binding.onClick));
    button->SetKeyLabel(Input::KeyLabel(name));
    buttons.emplace_back(binding.name, button);
}

void ButtonControlScheme::Invoke(const Binding& binding, Handler handler) {
    TrackPossession();
    if (handler && !std::ranges::count(consumedPresses, &binding, &ConsumedPress::binding)) (this->*handler)(binding);
}

void ButtonControlScheme::HandleKeys() {
    const Input& input = World::Get().GetService<Input>();
    if (inputManager.IsFacingPenalty()) {
        constexpr float kMinPush = 0.5f;
        const float side = input.Axis("Horizontal");  // because the on-screen buttons show arrows
        if (!consumedPresses.empty()) return;
        if (input.WasButtonPressed("Pass") || side < -kMinPush) Dive(true);
        if (input.WasButtonPressed("Shoot") || side > kMinPush) Dive(false);
        return;
    }
    for (const Binding& key : kBindings) {
        if (!key.press) continue;
        const Binding& binding = EffectiveBinding(key);
        if (input.WasButtonPressed(key.name)) {
            Invoke(binding, binding.onDown);
        } else if (input.WasButtonReleased(key.name)) {
            Invoke(binding, binding.onReleased);
            Invoke(binding, binding.onClick);
        } else if (input.IsButtonDown(key.name)) {
            Invoke(binding, binding.onHeld);
        }
    }
}

/// The binding that currently applies to a key. While the player is taking a set piece, the Pass and Slide keys act as
/// Shoot, because Shoot is then the only button on screen.
const ButtonControlScheme::Binding& ButtonControlScheme::EffectiveBinding(const Binding& key) const {
    const bool kicks = key.press == &ButtonControlScheme::passPress || key.press == &ButtonControlScheme::slidePress;
    return kicks && orderHandler.IsTakingSetPiece() ? kBindings[0] : key;
}

bool ButtonControlScheme::IsHeld(std::string_view name) const {
    const Input& input = World::Get().GetService<Input>();
    const auto isKeyHeld = [&](const Binding& key) {
        return EffectiveBinding(key).name == name && input.IsButtonDown(key.name);
    };
    if (std::ranges::any_of(kBindings, isKeyHeld)) return true;
    return std::ranges::any_of(buttons, [&](const auto& button) {
        return button.first == name && button.second && button.second->IsPressed();
    });
}

void ButtonControlScheme::UpdatePresses() {
    TrackPossession();
    for (const Binding& binding : kBindings) {
        if (!binding.press) continue;
        Press& press = this->*binding.press;
        if (press.pressTime < World::Get().clock.RealTime())
            press.duration += World::Get().GetService<Input>().measuredFrameTime;
        if (!IsHeld(binding.name)) press = {};
    }
    ResumeConsumedPresses();
}

// ---- Presses that started play ----

/// Ignores the buttons that are currently held. Dive buttons are ignored until they are released, all others for a
/// quarter of a second. If `countHeldAsNewPresses` is true, buttons that stay held then count as newly pressed.
void ButtonControlScheme::ConsumePresses(bool countHeldAsNewPresses) {
    constexpr double kMinHoldTime = 0.25;
    const double now = World::Get().clock.RealTime(), never = std::numeric_limits<double>::max();
    CancelKicks();
    inputManager.PowerBar().EndCharging();
    specialPress = {};
    divePressTime = -1;
    consumedPresses.clear();
    TrackPossession();
    possessionChangeTime = -1;  // the player has had time to notice the change
    for (const Binding& binding : kBindings) {
        if (IsHeld(binding.name))
            consumedPresses.push_back({&binding, binding.press ? now + kMinHoldTime : never, countHeldAsNewPresses});
    }
}

void ButtonControlScheme::ResumeConsumedPresses() {
    for (size_t i = consumedPresses.size(); i-- > 0;) {
        const ConsumedPress press = consumedPresses[i];
        const bool isHeld = IsHeld(press.binding->name);
        if (isHeld && World::Get().clock.RealTime() < press.resumeTime) continue;
        consumedPresses.erase(consumedPresses.begin() + ptrdiff_t(i));
        if (isHeld && press.countsAsNewPress) Invoke(*press.binding, press.binding->onDown);
    }
}

// ---- Action of a press ----

/// Records which team touched the ball last, and when possession changed. The time isn't recorded at set pieces and
/// rebounds, so that the buttons respond to them immediately.
void ButtonControlScheme::TrackPossession() {
    const BallOwner* last = orderHandler.LastToTouchBall();
    const Team* team = last ? last->ParentTeam() : nullptr;
    if (!team) return;
    if (lastTeamWithBall && lastTeamWithBall != team && !SetPiece::Current())
        possessionChangeTime = World::Get().clock.RealTime();
    if (orderHandler.IsRebound()) possessionChangeTime = -1;
    lastTeamWithBall = team;
}

/// True if possession has changed within the last `reaction` seconds.
bool ButtonControlScheme::HasPossessionJustChanged(double reaction) const {
    return possessionChangeTime >= 0 && World::Get().clock.RealTime() - possessionChangeTime < reaction;
}

/// True if the player is probably still holding Shoot to chase the ball, although their footballer already has it.
bool ButtonControlScheme::IsStillChasing() const {
    const bool hasJustChased = lastChaseTime >= 0 && World::Get().clock.RealTime() - lastChaseTime < kMaxReactionTime;
    return hasJustChased && !SetPiece::Current() && orderHandler.IsControllingFieldPlayer();
}

BallPossession ButtonControlScheme::CurrentPossession() const {
    const bool hasJustChanged = HasPossessionJustChanged(kMaxReactionTime);
    if (orderHandler.IsPassing() && !hasJustChanged)
        return orderHandler.IsKickingOff() ? BallPossession::Incoming : BallPossession::AboutToPass;
    if (orderHandler.HasBallOrSetPiece())
        return hasJustChanged     ? BallPossession::JustWon
               : IsStillChasing() ? BallPossession::JustFetched
                                  : BallPossession::Mine;
    if (!ControlButtons::HasBallActions()) return hasJustChanged ? BallPossession::JustLost : BallPossession::Theirs;
    if (!inputManager.Layout().move) return BallPossession::WithoutStick;
    if (hasJustChanged || orderHandler.WasLastTouchedByOpponent()) return BallPossession::JustDeflected;
    return orderHandler.IsBallLoose() ? BallPossession::Loose : BallPossession::Incoming;
}

PressAction ButtonControlScheme::CurrentActionOf(const Binding& binding) const {
    return ButtonActionsFor(CurrentPossession(), orderHandler.IsInShootingRange()).*binding.action;
}

void ButtonControlScheme::BeginPress(const Binding& binding) {
    this->*binding.press = {.action = CurrentActionOf(binding), .pressTime = World::Get().clock.RealTime()};
}

/// Ends a press and returns it. If the button's action has changed since the press began, the returned action is
/// None. A quick tap made just before the ball arrives still counts.
ButtonControlScheme::Press ButtonControlScheme::EndPress(const Binding& binding) {
    Press endedPress = std::exchange(this->*binding.press, {});
    const PressAction currentMeaning = CurrentActionOf(binding);
    const bool isTapForBall = endedPress.action == PressAction::FirstTouch && endedPress.IsTap();
    if (isTapForBall) endedPress.isCharging = false;
    if (endedPress.action != currentMeaning && !(isTapForBall && currentMeaning == PressAction::Kick))
        endedPress.action = PressAction::None;
    return endedPress;
}

bool ButtonControlScheme::Press::IsTap() const {
    constexpr float kMaxTapTime = 0.24f;
    return duration <= kMaxTapTime;
}

bool ButtonControlScheme::Press::CanChargeKick() const {
    const bool isTooShort =
        action == PressAction::HeldKick && World::Get().clock.RealTime() - pressTime < kMaxReactionTime;
    return IsDown() && action != PressAction::HoldOnly && !hasChasedBall && !isTooShort;
}

bool ButtonControlScheme::IsAvailable(const Binding& binding) const {
    return inputManager.inputEnabled && (inputManager.*binding.canPress)();
}

bool ButtonControlScheme::IsReady(const Binding& binding) const {
    return IsAvailable(binding) && inputManager.IsAcceptingOrders() && orderHandler.controller;
}

// ---- Pass, Shoot, and the slide button, which also passes ----

bool ButtonControlScheme::CanKick(const Binding& binding) const {
    if (!IsReady(binding) || !orderHandler.HasBallOrSetPiece()) return false;
    return binding.press == &ButtonControlScheme::shootPress ? orderHandler.controller->CanShoot()
                                                             : orderHandler.controller->CanPass();
}

/// Called when Pass, Shoot or Slide is pressed. If the footballer has the ball, starts charging a kick.
///
/// After winning the ball, the player can pass slightly sooner than shoot, because an accidental pass does less harm.
void ButtonControlScheme::OnKickDown(const Binding& binding) {
    BeginPress(binding);
    Press& press = this->*binding.press;
    const bool isShot = binding.press == &ButtonControlScheme::shootPress;
    const bool isOrderWaiting = isShot ? orderHandler.IsShotPending() : orderHandler.IsPassPending();
    const bool hasNoticed = !HasPossessionJustChanged(isShot ? kMaxReactionTime : kMinReactionTime);
    if (CanKick(binding) && press.CanChargeKick() && !isOrderWaiting && hasNoticed) StartCharging(press);
}

/// Whether a button that was pressed before a kick was possible can start charging one now. False at set pieces. Also
/// false for shots from far away, because the player was probably only holding Shoot to chase the ball.
bool ButtonControlScheme::CanKickLate(const Press& press) const {
    const bool isForFirstShot = &press == &shootPress && press.action == PressAction::FirstTouch;
    if (isForFirstShot && !orderHandler.IsInShootingRange()) return false;
    return press.CanChargeKick() && !HasPossessionJustChanged(kMaxReactionTime) && !SetPiece::Current() &&
           !orderHandler.IsPassPending() && !orderHandler.IsShotPending();
}

/// Whether a kick button was released during a trick, so that the kick has to wait until the trick is over.
bool ButtonControlScheme::IsQueuedAfterTrick(const Press& press) const {
    const bool isLate = press.action == PressAction::Kick && !press.isCharging;
    return isLate && orderHandler.IsControllingFieldPlayer() && orderHandler.HasBallOrSetPiece() &&
           orderHandler.controller->IsSpecialMove();
}

/// Starts charging a kick and shows the power bar. The time for which the button has already been held counts towards
/// the power.
void ButtonControlScheme::StartCharging(Press& press) {
    press.isCharging = true;
    using enum PressAction;
    const bool countsWaitingTime = press.action == Kick || press.action == HeldKick || press.action == FirstTouch;
    const double waitingTime =
        countsWaitingTime ? std::min(World::Get().clock.RealTime() - press.pressTime, kMaxReactionTime) : 0;
    if (&press != &shootPress || OrderHandler::CanChooseShotPower())
        inputManager.PowerBar().BeginCharging(orderHandler.ControlledPlayer(), float(waitingTime));
}

/// Increases the power of the kick. Returns true if the kick should start now, because the power bar is full or because
/// there is no power bar.
bool ButtonControlScheme::ChargeKick(const Press& press) {
    if (&press == &shootPress && !OrderHandler::CanChooseShotPower()) return true;
    if (!inputManager.PowerBar().HasTarget()) inputManager.PowerBar().BeginCharging(orderHandler.ControlledPlayer());
    return inputManager.PowerBar().UpdateShotPower();
}

/// Called every frame while Pass, Shoot or Slide is held. Charges a kick if the footballer has the ball. Otherwise,
/// Shoot makes him chase the ball.
void ButtonControlScheme::OnKickHeld(const Binding& binding) {
    Press& press = this->*binding.press;
    if (&press == &shootPress && !(orderHandler.HasBallOrSetPiece() && press.CanChargeKick()))
        lastChaseTime = World::Get().clock.RealTime();
    if (CanKick(binding)) {
        if (!press.isCharging && CanKickLate(press)) StartCharging(press);
        if (!press.isCharging || !ChargeKick(press)) return;
        HidePowerBar(binding);
        return (this->*binding.onClick)(binding);
    }
    press.isCharging = false;
    HidePowerBar(binding);
    const bool isOffered = &press == &shootPress && inputManager.inputEnabled && inputManager.Layout().shoot;
    const bool canChase = isOffered && inputManager.IsAcceptingOrders() && !SetPiece::Current();
    if (canChase && !orderHandler.HasBallOrSetPiece() && orderHandler.IsControllingFieldPlayer())
        press.hasChasedBall |= orderHandler.ChaseBall();
}

void ButtonControlScheme::HidePowerBar(const Binding&) { inputManager.PowerBar().EndCharging(); }

void ButtonControlScheme::OnPassClick(const Binding& binding) {
    constexpr float kFirstTimePower = 0.2f;
    const Press endedPress = EndPress(binding);
    if (!IsReady(binding)) return;
    if (endedPress.isCharging && orderHandler.ControlledPlayerHasBall())
        return orderHandler.Pass({.power = inputManager.PowerBar().ShotPower()});
    if (endedPress.action == PressAction::FirstTouch || IsQueuedAfterTrick(endedPress))
        orderHandler.Pass({.power = kFirstTimePower});
    if (endedPress.action == PressAction::SwitchPlayer) orderHandler.SwitchPlayer();
    if (endedPress.action == PressAction::Slide && !orderHandler.controller->IsSprinting() &&
        inputManager.UsesButtons())
        orderHandler.Slide();
}

/// Called when Shoot is released. If the footballer received the ball during the press, he shoots at the goal instead
/// of straight ahead, unless the stick aims the shot.
void ButtonControlScheme::OnShootClick(const Binding& binding) {
    constexpr float kFirstTimePower = 0.5f;  // there is no time for a backswing
    const bool isFirstTouch = shootPress.action == PressAction::FirstTouch && !orderHandler.IsStickAimingShot();
    const Press endedPress = EndPress(binding);
    if (!IsReady(binding)) return;
    if (endedPress.isCharging && orderHandler.HasBallOrSetPiece())
        return orderHandler.Shoot({.power = ShotPower(), .isFirstTouch = isFirstTouch});
    if (IsQueuedAfterTrick(endedPress)) return orderHandler.Shoot({.power = kFirstTimePower});
    const bool wasChase = endedPress.hasChasedBall && !endedPress.IsTap();
    if (endedPress.action == PressAction::FirstTouch && !wasChase)
        orderHandler.Shoot({.power = kFirstTimePower, .isFirstTouch = true});
}

float ButtonControlScheme::ShotPower() const {
    return std::min(OrderHandler::ActualShotPower(inputManager.PowerBar().ShotPower()), orderHandler.maxShotPower);
}

// ---- Special: tap for a trick or a slide, hold to sprint ----

void ButtonControlScheme::OnSpecialDown(const Binding& binding) {
    if (IsAvailable(binding) && !MatchRules::IsStopped()) BeginPress(binding);
}

/// Called every frame while Special is held. Makes the footballer sprint or, if sprinting isn't available, starts a
/// trick or a slide.
void ButtonControlScheme::OnSpecialHeld(const Binding& binding) {
    if (!IsAvailable(binding) || MatchRules::IsStopped()) return;
    if (inputManager.Layout().sprint) return orderHandler.SetSprinting(true);
    if (specialPress.IsDown() && !specialPress.IsTap()) OnSpecialClick(binding);
}

void ButtonControlScheme::StopSprint(const Binding&) {
    if (orderHandler.IsControllingFieldPlayer() && orderHandler.controller->IsSprinting())
        orderHandler.SetSprinting(false);
}

/// Called when Special is released. A tap starts a trick, or a slide if there is no separate slide button.
void ButtonControlScheme::OnSpecialClick(const Binding& binding) {
    const Press endedPress = EndPress(binding);
    if (!IsReady(binding)) return;
    orderHandler.SetSprinting(false);
    const bool isTap = endedPress.IsTap() || !inputManager.Layout().sprint;
    if (!isTap || !inputManager.Layout().trick) return;
    if (endedPress.action == PressAction::Trick) orderHandler.DoTrick();
    if (endedPress.action == PressAction::Slide && !inputManager.HasSlideButton() && inputManager.UsesButtons())
        orderHandler.Slide();
}

// ---- Dives ----

void ButtonControlScheme::OnDiveDown(const Binding&) { divePressTime = World::Get().clock.RealTime(); }
void ButtonControlScheme::OnDiveReleased(const Binding&) { divePressTime = -1; }

/// Makes the goalkeeper dive once a dive button has been held for longer than a tap. Ignores a thumb that was already
/// on the screen when the button appeared.
void ButtonControlScheme::OnDiveHeld(const Binding& binding) {
    constexpr double kMaxTapTime = 0.25;
    if (divePressTime < 0 || World::Get().clock.RealTime() - divePressTime < kMaxTapTime) return;
    divePressTime = -1;
    (this->*binding.onClick)(binding);
}

void ButtonControlScheme::Dive(bool toLeft) {
    const bool isOffered = toLeft ? inputManager.Layout().jumpLeft : inputManager.Layout().jumpRight;
    if (isOffered && inputManager.IsFacingPenalty()) orderHandler.Dive(toLeft);
}

}  // namespace Corvane::KeldarFootball
