#pragma once

#include "engine/scene/World.h"

namespace Corvane::KeldarFootball {

/// Whether the player can have noticed something that has just appeared. An earlier press, such as the second of a
/// double tap, was meant for what was there before.
class NoticeDelay {
public:
    /// Call this when it appears.
    void Begin() { since = World::Get().clock.RealTime(); }
    explicit operator bool() const { return World::Get().clock.RealTime() - since >= kSeconds; }

private:
    static constexpr double kSeconds = 0.5;
    double since = 0;  // in real time
};

}  // namespace Corvane::KeldarFootball
