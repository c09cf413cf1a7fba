#pragma once

namespace Corvane::KeldarFootball {

/// Reaction times of the quickest and the slowest players, in seconds. Players need this time to notice that possession
/// has changed or that the game has switched control to another footballer. Until then, their input is meant for the
/// previous situation.
constexpr double kMinReactionTime = 0.25, kMaxReactionTime = 0.4;

}  // namespace Corvane::KeldarFootball
