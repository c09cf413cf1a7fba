#pragma once

namespace Corvane::KeldarFootball {

/// Whose ball it is, for somebody who presses a button on the pitch. "Just" is so short ago that he has not seen it
/// yet, and still means what the button said before.
enum class BallIs {
    Mine,         ///< the steered footballer has it, or takes a set piece
    JustFetched,  ///< the same, but Shoot was just tapped to get it
    JustWon,      ///< the same, but an opponent just had or touched it
    Leaving,      ///< the steered footballer is about to pass it
    Coming,       ///< the human's team had it last, and it is on its way to a mate
    Loose,        ///< the human's team had it last
    Stopped,      ///< the same as both, but an opponent has touched it since, or just before: Shoot still fetches it
    Unaimed,      ///< the same as both, in a level without a stick to aim with
    Theirs,       ///< an opponent has it, had it last, or takes a set piece
    JustLost      ///< the same, but the human's team just had it
};

/// What a press does when it is let go.
///
/// While it is held, the footballer sprints (Special), or runs after a ball that he has not got (Shoot). Once he has
/// it, Pass, Shoot and Slide gather power for a kick, whatever else they meant: unless that was Nothing or Run, or he
/// has run after the ball.
enum class PressMeaning {
    Nothing,
    Run,         ///< nothing more than while it is held
    Kick,        ///< with the power that has gathered
    HeldKick,    ///< the same, if he holds it until he must have seen whose ball it is
    LateKick,    ///< the same, if the ball has come by then
    FirstTouch,  ///< the same; else whoever gets the ball kicks it with his first touch, a shot only before the goal
    Switch,      ///< steers another footballer
    Slide,       ///< at the opponent
    Trick
};

/// What each button means. Slide is a key, or a button of a gamepad: few scenes show it.
struct PressMeanings {
    PressMeaning pass, shoot, special, slide;
};
PressMeanings MeaningsWhen(BallIs ball, bool isBeforeGoal);

}  // namespace Corvane::KeldarFootball
