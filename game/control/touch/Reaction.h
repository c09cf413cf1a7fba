#pragma once

namespace Corvane::KeldarFootball {

/// Reaction times of the quickest and the slowest players, in seconds. If possession or the controlled footballer has
/// changed more recently, the player's input is meant for the previous situation.
constexpr double kMinReactionTime = 0.25, kMaxReactionTime = 0.4;

}  // namespace Corvane::KeldarFootball
