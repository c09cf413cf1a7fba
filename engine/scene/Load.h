#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "engine/base/ThreadPool.h"

namespace Corvane::Engine {

enum class LoadStatus { Running, Succeeded, Failed };

/// An asynchronous load. Coroutines can await it: `co_await load;`
class LoadOperation {
public:
    virtual ~LoadOperation() = default;

    LoadStatus status = LoadStatus::Running;
    float progress = 0;
    /// Raised once, when the load has succeeded or failed, but never before the next frame, even if the data is already
    /// loaded.
    Event<LoadOperation&> finished;

    bool IsDone() const { return status != LoadStatus::Running; }
    bool Succeeded() const { return status == LoadStatus::Succeeded; }
};

/// Runs asynchronous loads. They complete at the start of a frame, in the order in which they were started. Long loads
/// have three steps: the caller gathers the data, a worker thread processes it, and the main thread takes the result.
class LoadQueue {
public:
    explicit LoadQueue(ThreadPool& threadPool) : threadPool(threadPool) {}

    using CompletionCallback = std::function<bool()>;  ///< runs on the main thread; returns true on success
    /// The part of a load that runs on a worker thread. It must not access shared data. Returns the number of pixels in
    /// the loaded image, or 0 if the result isn't an image.
    using WorkerTask = std::function<Task<size_t>()>;

    std::shared_ptr<LoadOperation> StartLoad(CompletionCallback onComplete, int frameDelay = 1);
    /// Runs `workerTask` on a worker thread, and then `onComplete` on the main thread. Loads complete in the order in
    /// which they were started, but don't wait for earlier low-priority loads. Each frame completes loads with up to
    /// `kMaxImagePixelsPerFrame` pixels in total, or a single larger one.
    std::shared_ptr<LoadOperation> StartLoad(WorkerTask workerTask, CompletionCallback onComplete,
                                             bool isLowPriority = false);
    /// Raises a low-priority load to normal priority. Call this when its result is needed soon.
    void Prioritize(const LoadOperation& load);
    static constexpr size_t kMaxImagePixelsPerFrame = 200'000;

    /// Completes the loads that are due. If `waitForWorkers` is true, waits for their worker threads, so that loads
    /// take the same number of frames on every machine. Otherwise, unfinished loads complete in a later frame.
    void CompleteDueLoads(bool waitForWorkers = true);
    /// Suspends all current loads until Resume() is called. Used while the world is frozen, e.g. during a replay.
    void Suspend();
    void Resume();

    /// Simulates failed loads in tests. Called with the address of each requested scene and asset. Return true to make
    /// the load fail.
    std::function<bool(const std::string& address)> shouldLoadFail;
    bool ShouldSimulateFailure(const std::string& address) const { return shouldLoadFail && shouldLoadFail(address); }

private:
    struct RunningLoad {
        std::shared_ptr<LoadOperation> operation;
        CompletionCallback onComplete;
        int framesLeft = 1;
        std::shared_ptr<ThreadPool::Job> job;  // nullptr if nothing runs on a worker thread
        std::shared_ptr<size_t> imagePixelCount;
        bool isLowPriority = false;
    };
    /// Limits how much is loaded in one frame.
    struct FrameQuota {
        bool framesWaitForWorkers;
        size_t imagePixelCount = 0;
        bool isExhausted = false;
    };
    bool TryPrepareCompletion(RunningLoad& load, FrameQuota& quota);

    ThreadPool& threadPool;
    std::vector<RunningLoad> runningLoads, suspendedLoads;
    // A temporary list for CompleteDueLoads(), kept as a member to reuse its memory.
    std::vector<RunningLoad> dueLoads;
};

}  // namespace Corvane::Engine
