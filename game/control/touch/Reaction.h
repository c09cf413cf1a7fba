#pragma once

namespace Corvane::KeldarFootball {

/// Reaction times of the quickest and the slowest players, in seconds. Input that follows a change of possession or of
/// the controlled footballer within this time was meant for the previous situation.
constexpr double kMinReactionTime = 0.25, kMaxReactionTime = 0.4;

}  // namespace Corvane::KeldarFootball
