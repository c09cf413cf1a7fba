#pragma once

#include "engine/scene/World.h"

namespace Corvane::KeldarFootball {

/// True once the player can have noticed a screen or button that has just appeared. Earlier presses, such as the second
/// of a double tap, were meant for what was there before.
class NoticeDelay {
public:
    /// Call this when the screen or button appears.
    void Begin() { startTime = World::Get().clock.RealTime(); }
    explicit operator bool() const { return World::Get().clock.RealTime() - startTime >= kSeconds; }

private:
    static constexpr double kSeconds = 0.5;
    double startTime = 0;  // in real time
};

}  // namespace Corvane::KeldarFootball
