#pragma once

namespace Corvane::KeldarFootball {

/// Possession of the ball when the player presses a button on the pitch. "Just" means so recently that the player
/// hasn't seen it yet, and still means what the button said before.
enum class BallPossession {
    Mine,         ///< the controlled footballer has it, or takes a set piece
    JustFetched,  ///< the same, but Shoot was just tapped to get it
    JustWon,      ///< the same, but an opponent just had or touched it
    Leaving,      ///< the controlled footballer is about to pass it
    Coming,       ///< the player's team had it last, and it is on its way to a teammate
    Loose,        ///< the player's team had it last
    Stopped,  ///< like Coming or Loose, but an opponent has touched it since, or just before: Shoot still fetches it
    Unaimed,  ///< like Coming or Loose, in a level without a stick to aim with
    Theirs,   ///< an opponent has it, had it last, or takes a set piece
    JustLost  ///< the same, but the player's team just had it
};

/// The effect of a press when the button is released.
///
/// While it is held, the footballer sprints (Special), or runs after a ball that he doesn't have (Shoot). Once he has
/// the ball, Pass, Shoot and Slide charge a kick, whatever else they meant, unless that was Nothing or Run, or he has
/// run after the ball.
enum class PressMeaning {
    Nothing,
    Run,         ///< nothing beyond what it does while it is held
    Kick,        ///< with the charged power
    HeldKick,    ///< the same, if it is held until the player must have seen whose ball it is
    LateKick,    ///< the same, if the ball has come by then
    FirstTouch,  ///< the same; otherwise the receiver kicks with his first touch, but shoots only in front of goal
    Switch,      ///< control another footballer
    Slide,       ///< at the opponent
    Trick
};

/// The meaning of each button. Slide is a key or a gamepad button that few scenes show on the screen.
struct PressMeanings {
    PressMeaning pass, shoot, special, slide;
};
PressMeanings MeaningsWhen(BallPossession ball, bool isBeforeGoal);

}  // namespace Corvane::KeldarFootball
