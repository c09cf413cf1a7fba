#pragma once

#include "game/pitch/goal/GoalNet.h"

namespace Corvane::KeldarFootball {

/// The back net of a goal. It bulges once for each ball that enters the goal.
class ZadnaSiet : public GoalNet {
public:
    static void Describe(Type<ZadnaSiet>& type);

    /// Resets the net. It doesn't react to hits until the next goal.
    void Default();
    /// Called when the ball has entered the goal. Makes the net react to the next hit.
    void AfterGoal();
    void SetSietka(Vec3 velocity, Vec3 impulse);
    bool IsRippling() const { return vlnenieTag; }

private:
    Routine AnimateBulge(Vec3 depth);

    bool block = true;
    bool vlnenieTag = false;
};

}  // namespace Corvane::KeldarFootball
