#pragma once

#include <chrono>

#include "engine/scene/World.h"

namespace Corvane::Engine {

/// Limits the time that a task takes in one frame, to avoid long frames. When the budget is exhausted, the caller
/// should continue in the next frame. There is no limit in tests and headless mode, so that they give the same results
/// on every machine.
class FrameBudget {
public:
    explicit FrameBudget(const World& world) : isLimited(!world.framesWaitForWorkers) {}
    bool IsExhausted() const { return isLimited && std::chrono::steady_clock::now() - startTime > kLimit; }

private:
    static constexpr std::chrono::microseconds kLimit{2000};
    std::chrono::steady_clock::time_point startTime = std::chrono::steady_clock::now();
    bool isLimited;
};

}  // namespace Corvane::Engine
