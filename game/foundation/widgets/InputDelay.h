#pragma once

#include "engine/scene/World.h"

namespace Corvane::KeldarFootball {

/// A short delay after a screen or button appears, during which input should be ignored. Otherwise, the second tap of a
/// double tap could press a button on the new screen. Converts to true when the delay is over.
class InputDelay {
public:
    /// Call when the screen or button appears.
    void Begin() { startTime = World::Get().clock.RealTime(); }
    explicit operator bool() const { return World::Get().clock.RealTime() - startTime >= kSeconds; }

private:
    static constexpr double kSeconds = 0.5;
    double startTime = 0;  // in real time
};

}  // namespace Corvane::KeldarFootball
