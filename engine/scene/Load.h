#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "engine/base/Workers.h"

namespace Corvane::Engine {

enum class LoadStatus { Running, Succeeded, Failed };

/// Something that is being loaded. Routines can await it: `co_await load;`
class Load {
public:
    virtual ~Load() = default;

    LoadStatus status = LoadStatus::Running;
    float progress = 0;
    /// Raised once, after the status was set. Later requests get a Load that finishes in the next frame.
    Event<Load&> finished;

    bool IsDone() const { return status != LoadStatus::Running; }
    bool Succeeded() const { return status == LoadStatus::Succeeded; }
};

/// Finishes loads at the start of a frame, in the order of their start, and never inside the call that starts one. Long
/// loads have three parts: the caller gathers all the data, a worker processes it, and a frame takes over the result.
class Loads {
public:
    explicit Loads(Workers& workers) : workers(workers) {}

    using TakeOver = std::function<bool()>;  ///< runs in the frame; returns true on success
    /// Runs on a worker, with its own data only. Returns how many pixels it made.
    using Work = std::function<Task<size_t>()>;

    std::shared_ptr<Load> Begin(TakeOver takeOver, int frames = 1);
    /// A frame takes over up to `kPixelsAFrame` pixels in total, but at least one load.
    std::shared_ptr<Load> Begin(Work work, TakeOver takeOver, bool canWait = false);
    /// Call this when a load with `canWait` is needed now.
    void Prefer(const Load& load);
    static constexpr size_t kPixelsAFrame = 200'000;

    /// Takes over what workers have finished. If it `waits` for this frame's share, loads take the same number of
    /// frames on every machine. Otherwise, unfinished loads are left to a later frame.
    void Step(bool waits = true);
    /// Suspends all current loads while the world is held.
    void Hold();
    void Release();

    /// Called with the address of each scene, template and image that is loaded. Returning true makes that fail.
    std::function<bool(const std::string& address)> fails;
    bool Fails(const std::string& address) const { return fails && fails(address); }

private:
    struct Running {
        std::shared_ptr<Load> load;
        TakeOver takeOver;
        int frames = 1;
        std::shared_ptr<Workers::Job> job;  // nullptr if `takeOver` does all the work
        std::shared_ptr<size_t> pixels;
        bool canWait = false;
    };
    /// How much this frame may still take over from workers.
    struct Share {
        bool waits;
        size_t pixels = 0;
        bool isOver = false;
    };
    bool IsDue(Running& load, Share& share);

    Workers& workers;
    std::vector<Running> running, resting;
    // Those of this frame. A member, so that a frame doesn't allocate; empty outside Step().
    std::vector<Running> due;
};

}  // namespace Corvane::Engine
