#pragma once

#include <chrono>

#include "engine/scene/World.h"

namespace Corvane::Engine {

/// The time that one piece of work may take of a frame while somebody plays, when it can go on in the next one. Without
/// a player it never ends, so that runs are the same on every machine.
class FrameShare {
public:
    explicit FrameShare(const World& world) : isLimited(!world.waitsForWorkers) {}
    bool IsOver() const { return isLimited && std::chrono::steady_clock::now() - begin > kLong; }

private:
    static constexpr std::chrono::microseconds kLong{2000};
    std::chrono::steady_clock::time_point begin = std::chrono::steady_clock::now();
    bool isLimited;
};

}  // namespace Corvane::Engine
