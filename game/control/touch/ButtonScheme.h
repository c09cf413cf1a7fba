#pragma once

#include "game/control/touch/PressMeaning.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

class ControlButton;
class Orders;
class PlayerInputManager;
class Team;

/// Handles the buttons on the screen, and the keys and gamepad buttons of the same names. PressMeaning.h defines the
/// effect of a press. It is determined when the button is pressed and takes place on release, unless the button has a
/// different effect by then. The longer a button is held, the harder the kick.
class ButtonScheme {
public:
    ButtonScheme(PlayerInputManager& controls, Orders& orders) : controls(controls), orders(orders) {}

    /// Connects a button to its action: "Pass", "Shoot", "Special" or "Slide", as the keys are called, or "DiveLeft" or
    /// "DiveRight".
    void Wire(ControlButton* button, std::string_view name);
    void ReadGamepad();
    /// Prevents the buttons that are pressed now from kicking. Called when a waiting order has started.
    void ForgetKicks() { pass = shoot = slide = {}; }
    /// Drops presses that ended without a click, because the thumb slid off or the button was hidden.
    void ForgetLostPresses();
    /// Called when a press has started play. Buttons that are still down have no other effect at first. If they are
    /// held for another quarter of a second, the footballer sprints or runs after the ball. With `restartLongPresses`
    /// they then count as newly pressed.
    void ConsumePresses(bool restartLongPresses);
    /// True while the power of a kick is charging.
    bool IsAiming() const { return shoot.hasBegun || pass.hasBegun; }

private:
    struct Press {
        PressMeaning meaning = PressMeaning::Nothing;
        double since = 0;       // real time of the press
        float seconds = 0;      // how long the button was down, without the first and the last frame
        bool hasBegun = false;  // the power bar is filling
        bool hasRun = false;    // the footballer has run after the ball
        bool IsDown() const { return meaning != PressMeaning::Nothing; }
        /// True if the press charges a kick once the footballer has the ball.
        bool IsForKick() const;
        /// True if the press has been short enough for a tap so far.
        bool IsTap() const;
    };

    struct Row;
    using Handler = void (ButtonScheme::*)(const Row&);
    struct Row {
        std::string_view name;
        Handler down, held;
        Handler released;  // the thumb was lifted, or slid off
        Handler click;
        Press ButtonScheme::*press = nullptr;
        PressMeaning PressMeanings::*meaning = nullptr;
        bool (PlayerInputManager::*isOffered)() const = nullptr;
    };
    static const Row kRows[];

    struct Spent {
        const Row* row;
        double until;    // real time from which the button counts as held
        bool beginsNew;  // the button then counts as newly pressed
    };

    void Invoke(const Row& binding, Handler handler);
    const Row& MeantBy(const Row& key) const;
    bool IsHeld(std::string_view name) const;
    void WakeSpentPresses();

    void WatchBall();
    bool HasJustTurned(double reaction) const;
    bool IsStillChasing() const;
    BallPossession WhoseBall() const;
    PressMeaning MeaningOf(const Row& binding) const;
    void Begin(const Row& binding);
    Press End(const Row& binding);
    bool IsOffered(const Row& binding) const;
    bool IsReady(const Row& binding) const;

    void KickDown(const Row& binding);
    void KickHeld(const Row& binding);
    void HideBar(const Row&);
    void PassClick(const Row& binding);
    void ShootClick(const Row& binding);
    bool CanKick(const Row& binding) const;
    bool MayKickLate(const Press& press) const;
    bool FollowsTrick(const Press& done) const;
    void StartCharging(Press& press);
    bool IsFull(const Press& press);
    float ShotPower() const;

    void SpecialDown(const Row& binding);
    void SpecialHeld(const Row& binding);
    void StopSprint(const Row&);
    void SpecialClick(const Row& binding);

    void DiveDown(const Row&);
    void DiveHeld(const Row& binding);
    void DiveReleased(const Row&);
    void DiveLeft(const Row&) { Dive(true); }
    void DiveRight(const Row&) { Dive(false); }
    void Dive(bool left);

    PlayerInputManager& controls;
    Orders& orders;
    std::vector<std::pair<std::string_view, Ref<ControlButton>>> buttons;
    std::vector<Spent> spent;
    Press pass, shoot, special, slide;
    const Team* lastTeam = nullptr;  // the last team that had the ball
    double turned = -1;              // when the other team took the ball, in real time
    double diveSince = -1;           // when the dive button that is still held was pressed, in real time
    double chased = -1;              // when Shoot was last held without being a kick, in real time
};

}  // namespace Corvane::KeldarFootball
