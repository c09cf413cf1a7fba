#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/base/Event.h"

namespace Corvane::Engine {

class Clock;

enum class LoadStatus { Running, Succeeded, Failed };

/// Something on its way. Routines can await it: `co_await load;`
class Load {
public:
    virtual ~Load() = default;

    LoadStatus status = LoadStatus::Running;
    float progress = 0;
    /// Told once, after the status is known. Who asks later is told at the next frame.
    Event<Load&> finished;

    bool IsDone() const { return status != LoadStatus::Running; }
    bool Succeeded() const { return status == LoadStatus::Succeeded; }
};

/// Finishes loads at the start of a frame, in the order in which they were begun, never inside the call that begins
/// one. Each takes the same number of frames on every machine.
class Loads {
public:
    using Work = std::function<bool()>;  ///< does it all, answers whether it worked

    std::shared_ptr<Load> Begin(Work work, int frames = 1);
    void Begin(std::shared_ptr<Load> load, Work work, int frames = 1);

    void Step();
    /// While the world stands still, what was on its way waits too.
    void Hold();
    void Release();
    bool IsIdle() const { return running.empty(); }

private:
    struct Running {
        std::shared_ptr<Load> load;
        Work work;
        int frames;
    };
    std::vector<Running> running, resting;
};

}  // namespace Corvane::Engine
