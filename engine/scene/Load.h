#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "engine/base/Workers.h"

namespace Corvane::Engine {

enum class LoadStatus { Running, Succeeded, Failed };

/// A load in progress. Routines can await it: `co_await load;`
class LoadOperation {
public:
    virtual ~LoadOperation() = default;

    LoadStatus status = LoadStatus::Running;
    float progress = 0;
    /// Raised once, after `status` was set. Requests for something that is already loaded finish in the next frame.
    Event<LoadOperation&> finished;

    bool IsDone() const { return status != LoadStatus::Running; }
    bool Succeeded() const { return status == LoadStatus::Succeeded; }
};

/// Completes loads at the start of a frame, in the order in which they were started, and never inside the call that
/// starts one. Long loads have three steps: the caller gathers the data, a worker thread processes it, and the main
/// thread takes the result.
class LoadQueue {
public:
    explicit LoadQueue(Workers& workers) : workers(workers) {}

    using CompletionCallback = std::function<bool()>;  ///< runs on the main thread; returns true on success
    /// The part of a load that runs on a worker thread, so it may only access its own data. Returns the number of
    /// pixels that it produced.
    using WorkerTask = std::function<Task<size_t>()>;

    std::shared_ptr<LoadOperation> Begin(CompletionCallback onComplete, int frames = 1);
    /// Starts a load whose work runs on a worker thread. Each frame completes such loads with up to
    /// `kMaxPixelsPerFrame` pixels in total, or a single larger one. An unfinished load delays later ones, unless its
    /// `canWait` is true.
    std::shared_ptr<LoadOperation> Begin(WorkerTask work, CompletionCallback onComplete, bool canWait = false);
    /// Call this when a load that was started with `canWait` is needed immediately.
    void Prioritize(const LoadOperation& load);
    static constexpr size_t kMaxPixelsPerFrame = 200'000;

    /// Completes the loads that are due. If `waitForWorkers` is true, it waits for their worker threads, so that loads
    /// take the same number of frames on every machine. Otherwise, unfinished loads are left to a later frame.
    void Step(bool waitForWorkers = true);
    /// Suspends all current loads while the world is frozen.
    void Suspend();
    void Resume();

    /// Simulates failed loads, for tests. Called with the address of each requested scene, template and image.
    /// Returning true makes that load fail.
    std::function<bool(const std::string& address)> shouldFail;
    bool ShouldFail(const std::string& address) const { return shouldFail && shouldFail(address); }

private:
    struct RunningLoad {
        std::shared_ptr<LoadOperation> load;
        CompletionCallback onComplete;
        int framesLeft = 1;
        std::shared_ptr<Workers::Job> job;  // nullptr if nothing runs on a worker thread
        std::shared_ptr<size_t> pixelCount;
        bool canWait = false;
    };
    /// Limits the loads that complete in one frame.
    struct FrameQuota {
        bool waitsForWorkers;
        size_t pixelCount = 0;
        bool isExhausted = false;
    };
    bool IsDue(RunningLoad& entry, FrameQuota& quota);

    Workers& workers;
    std::vector<RunningLoad> running, suspended;
    // The loads that Step() is completing. This is only a member so that its memory is reused.
    std::vector<RunningLoad> due;
};

}  // namespace Corvane::Engine
