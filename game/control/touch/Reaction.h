#pragma once

namespace Corvane::KeldarFootball {

/// Until a player has seen that the ball has changed sides, or that the game steers somebody else, he asks for what
/// suited the moment before. In seconds: the quickest may have seen it after a glance, everybody after his reaction.
constexpr double kGlance = 0.25, kReaction = 0.4;

}  // namespace Corvane::KeldarFootball
