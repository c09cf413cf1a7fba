#pragma once

namespace Corvane::KeldarFootball {

/// Players need time to notice that the ball has changed sides, or that the game has switched control to another
/// footballer. Until then, they react to the previous situation. The quickest players need kMinReactionTime seconds,
/// the slowest kMaxReactionTime.
constexpr double kMinReactionTime = 0.25, kMaxReactionTime = 0.4;

}  // namespace Corvane::KeldarFootball
