#pragma once

#include "engine/scene/World.h"

namespace Corvane::KeldarFootball {

/// Converts to true once the player has had time to notice a screen or button that has just appeared. Earlier presses,
/// such as the second tap of a double tap, were meant for the previous screen and should be ignored.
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
