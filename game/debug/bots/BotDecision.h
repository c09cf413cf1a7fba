#pragma once

#include "game/debug/bots/BotProfile.h"
#include "game/debug/bots/BotVision.h"

namespace Corvane::KeldarFootball {

/// A bot's next action with the ball, and the target of that action.
struct BotDecision {
    enum class Action { Run, Pass, Cross, Shoot, Trick };
    Action action = Action::Run;
    Vec3 target{0};
    float value = 0;                 ///< how good the choice is, usually as the expected value in goals
    bool isPathClear = false;        ///< for a run: true if no opponent is near its path
    const void* receiver = nullptr;  ///< for a pass or cross: the intended receiver

    /// Chooses what to do with the ball. `goal` is the centre of the goal that the bot attacks.
    static BotDecision Choose(const PitchView& view, const BotProfile& profile, Vec3 goal, Random& random);
};

/// The corner of the goal that is farther from the goalkeeper.
Vec3 OpenCorner(const PitchView& view, Vec3 goal);
/// The most valuable pass, or empty if no visible outfield teammate is in range.
std::optional<BotDecision> BestPass(const PitchView& view, Vec3 goal);

}  // namespace Corvane::KeldarFootball
