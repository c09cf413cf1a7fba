#pragma once

namespace Corvane::KeldarFootball {

/// The possession of the ball when the player presses a button. In the states that begin with "Just", possession has
/// changed too recently for the player to notice, so the press is meant for the previous situation.
enum class BallPossession {
    Mine,           ///< the controlled footballer has the ball, or is taking a set piece
    JustFetched,    ///< like Mine, but the player has just been tapping Shoot to get the ball
    JustWon,        ///< like Mine, but an opponent had or touched the ball a moment ago
    AboutToPass,    ///< the controlled footballer is about to pass the ball
    Incoming,       ///< the player's team had the ball last, and it is on its way to a teammate
    Loose,          ///< nobody has the ball, and the player's team had it last
    JustDeflected,  ///< like `Incoming` or `Loose`, but an opponent has just touched the ball, so Shoot still chases it
    WithoutStick,   ///< like `Incoming` or `Loose`, in a level without a stick to aim with
    Theirs,         ///< an opponent has the ball, had it last, or is taking a set piece
    JustLost        ///< like Theirs, but the player's team had the ball a moment ago
};

/// What a button does when it is released. Holding the button can have an additional effect: Special makes the
/// footballer sprint, Shoot makes him chase the ball, and Pass, Shoot and Slide charge a kick once he has the ball.
enum class PressAction {
    None,
    HoldOnly,    ///< no action on release; only holding the button has an effect
    Kick,        ///< a kick with the charged power
    HeldKick,    ///< like Kick, but only if the button is held until the player must have noticed who has the ball
    LateKick,    ///< like Kick, but only if the footballer has received the ball in the meantime
    FirstTouch,  ///< like LateKick; otherwise the receiver kicks with his first touch, but shoots only in front of goal
    SwitchPlayer,  ///< switches to another footballer
    Slide,         ///< slides at the opponent
    Trick
};

/// The current action of each button. Slide has a key and a gamepad button, but no on-screen button.
struct ButtonActions {
    PressAction pass, shoot, special, slide;
};
ButtonActions ButtonActionsFor(BallPossession ball, bool isInFrontOfGoal);

}  // namespace Corvane::KeldarFootball
