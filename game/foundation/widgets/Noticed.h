#pragma once

#include "engine/scene/World.h"

namespace Corvane::KeldarFootball {

/// Tells whether the player can have noticed what has come up on the screen. A press before that was meant for what was
/// there before, as the second tap of a double tap.
class Noticed {
public:
    /// It comes up now.
    void Begin() { since = World::Get().clock.RealTime(); }
    explicit operator bool() const { return World::Get().clock.RealTime() - since >= kSeconds; }

private:
    static constexpr double kSeconds = 0.5;
    double since = 0;  // of real time
};

}  // namespace Corvane::KeldarFootball
