#pragma once

#include "game/pitch/goal/GoalNet.h"

namespace Corvane::KeldarFootball {

/// The net at the back of a goal. It bulges once after each goal.
class ZadnaSiet : public GoalNet {
public:
    static void Describe(Type<ZadnaSiet>& type);

    /// Flattens the net, and ignores hits until the next goal is scored.
    void Default();
    /// Called when a goal has been scored. The next hit makes the net bulge.
    void AfterGoal();
    void SetSietka(Vec3 velocity, Vec3 impulse);
    bool IsRippling() const { return vlnenieTag; }

private:
    Routine AnimateBulge(Vec3 depth);

    bool block = true;
    bool vlnenieTag = false;
};

}  // namespace Corvane::KeldarFootball
