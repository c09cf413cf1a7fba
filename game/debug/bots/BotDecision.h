#pragma once

#include "game/debug/bots/BotProfile.h"
#include "game/debug/bots/BotVision.h"

namespace Corvane::KeldarFootball {

/// What a bot wants to do with the ball, and where.
struct BotDecision {
    enum class Action { Run, Pass, Cross, Shoot, Trick };
    Action action = Action::Run;
    Vec3 target{0};
    float value = 0;                 ///< chance of success times the value of the outcome, in goals
    bool isPathClear = false;        ///< true if no opponent is near the path of the run
    const void* receiver = nullptr;  ///< the receiver of the pass

    /// `goal` is the middle of the goal that the bot attacks.
    static BotDecision Choose(const PitchView& view, const BotProfile& profile, Vec3 goal, Random& random);
};

/// The corner of the goal to shoot at, which is the corner farther from the goalkeeper.
Vec3 OpenCorner(const PitchView& view, Vec3 goal);
/// The most valuable pass, or empty if no visible teammate is in range.
std::optional<BotDecision> BestPass(const PitchView& view, Vec3 goal);

}  // namespace Corvane::KeldarFootball
