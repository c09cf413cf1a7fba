#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

class BallOwner;
class ControlButton;
class Orders;
class PlayerInputManager;
class Team;

/// What the buttons on the pitch mean, and their namesakes of keys and gamepad, which do the same. How long a button is
/// held is the power.
class ButtonScheme {
public:
    ButtonScheme(PlayerInputManager& controls, Orders& orders) : controls(controls), orders(orders) {}

    /// By the name of its namesake: "Pass", "Shoot", "Special", "Slide"; "DiveLeft" and "DiveRight" have none.
    void Wire(ControlButton* button, std::string_view name);
    void ReadGamepad();
    /// A thumb that slid off, or a button that was hidden, ends a press without a click.
    void ForgetLostPresses();
    void BallChangedHands(const BallOwner* owner);
    /// A kick gathers power.
    bool IsAiming() const { return shoot.isDown || pass.isDown; }

private:
    using Handler = void (ButtonScheme::*)();
    struct Row {
        std::string_view name;
        Handler down, held, up, click, exit;
    };
    static const Row kRows[];

    /// A button that is held down, and whether the kick could begin when it was pressed.
    struct Press {
        bool isDown = false, canStart = false;
        float power = 1;
    };

    void PassDown();
    void PassHeld();
    void PassUp();
    void PassClick();
    void ShootDown();
    void ShootHeld();
    void ShootUp();
    void ShootClick();
    void SpecialDown();
    void SpecialHeld();
    void SpecialClick();
    void SpecialExit();
    void SlideDown();
    void SlideHeld();
    void SlideUp();
    void SlideClick();
    void DiveLeft() { Dive(true); }
    void DiveRight() { Dive(false); }
    void Dive(bool left);
    void HideBar();
    bool FillBar();

    void BeginPass(Press& press, bool isReady);
    void HoldPass(Press& press, bool isAllowed, Handler up, Handler click);
    void EndPass(Press& press, bool isAllowed);
    std::optional<float> PowerOfHeldShot();
    static bool HasBar();
    bool HasJustTurned() const;
    void KeepMoving() const;
    bool IsHeld(std::string_view name) const;

    PlayerInputManager& controls;
    Orders& orders;
    std::vector<std::pair<std::string_view, Ref<ControlButton>>> buttons;
    Press pass, shoot, slide;
    struct {
        bool isDown = false, mayTap = false;
        double since = 0;  // of real time
    } special;
    const Team* lastTeam = nullptr;  // that had the ball
    double turned = -1;              // when the other one took it, of real time
};

}  // namespace Corvane::KeldarFootball
