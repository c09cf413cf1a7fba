#pragma once

#include <chrono>

#include "engine/scene/World.h"

namespace Corvane::Engine {

/// Limits how long a task runs per frame during play, if the rest can wait for the next frame. Unlimited otherwise, so
/// that test runs are the same on every machine.
class FrameBudget {
public:
    explicit FrameBudget(const World& world) : isLimited(!world.waitsForWorkers) {}
    bool IsOver() const { return isLimited && std::chrono::steady_clock::now() - begin > kLong; }

private:
    static constexpr std::chrono::microseconds kLong{2000};
    std::chrono::steady_clock::time_point begin = std::chrono::steady_clock::now();
    bool isLimited;
};

}  // namespace Corvane::Engine
