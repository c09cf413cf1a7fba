#pragma once

#include <chrono>

#include "engine/scene/World.h"

namespace Corvane::Engine {

/// Limits the time that a task takes in one frame, to avoid long frames. When the budget is exhausted, the caller
/// continues in the next frame. Tests and headless runs have no limit, so that they are the same on every machine.
class FrameBudget {
public:
    explicit FrameBudget(const World& world) : isLimited(!world.waitsForWorkers) {}
    bool IsExhausted() const { return isLimited && std::chrono::steady_clock::now() - startTime > kLimit; }

private:
    static constexpr std::chrono::microseconds kLimit{2000};
    std::chrono::steady_clock::time_point startTime = std::chrono::steady_clock::now();
    bool isLimited;
};

}  // namespace Corvane::Engine
