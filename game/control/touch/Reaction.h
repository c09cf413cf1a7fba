#pragma once

namespace Corvane::KeldarFootball {

/// Until players have seen that the ball has changed sides, or that the game has switched to another footballer, they
/// still react to the situation before. In seconds: after kGlance the quickest may have seen it, after kReaction
/// everybody has.
constexpr double kGlance = 0.25, kReaction = 0.4;

}  // namespace Corvane::KeldarFootball
