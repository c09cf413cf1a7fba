#pragma once

namespace Corvane::KeldarFootball {

/// Possession of the ball when the player presses a button. "Just" means so recently that the player can't have noticed
/// the change yet, so the press is meant for the previous situation.
enum class BallPossession {
    Mine,         ///< the controlled footballer has it, or takes a set piece
    JustFetched,  ///< like Mine, but the player has just been tapping Shoot to get the ball
    JustWon,      ///< like Mine, but an opponent just had or touched it
    Leaving,      ///< the controlled footballer is about to pass it
    Coming,       ///< the player's team had it last, and it is on its way to a teammate
    Loose,        ///< the player's team had it last
    Stopped,      ///< like Coming or Loose, but an opponent has just touched it, so Shoot still makes him run after it
    Unaimed,      ///< like Coming or Loose, in a level without a stick to aim with
    Theirs,       ///< an opponent has it, had it last, or takes a set piece
    JustLost      ///< like Theirs, but the player's team just had it
};

/// The effect of a press when the button is released.
///
/// While the button is held, the footballer sprints (Special), or runs after a ball that he doesn't have (Shoot). Once
/// he has the ball, holding Pass, Shoot or Slide charges a kick, whatever the press meant before. The exceptions are
/// Nothing, Run, and presses that have made him run after the ball.
enum class PressAction {
    Nothing,
    Run,         ///< nothing, apart from the effect of holding the button
    Kick,        ///< a kick with the charged power
    HeldKick,    ///< like Kick, if the button is held until the player must have noticed who has the ball
    LateKick,    ///< like Kick, if the ball has arrived by then
    FirstTouch,  ///< like LateKick; otherwise the receiver kicks with his first touch, but shoots only in front of goal
    Switch,      ///< control another footballer
    Slide,       ///< a slide at the opponent
    Trick
};

/// The effect of each button. Slide is a key or a gamepad button that few scenes show on the screen.
struct PressActions {
    PressAction pass, shoot, special, slide;
};
PressActions PressActionsFor(BallPossession ball, bool isBeforeGoal);

}  // namespace Corvane::KeldarFootball
