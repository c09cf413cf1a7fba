#pragma once

#include <algorithm>
#include <condition_variable>
#include <deque>
#include <functional>
#include <memory>
#include <mutex>
#include <optional>
#include <thread>
#include <type_traits>
#include <vector>

#include "engine/base/Task.h"

namespace Corvane::Engine {

/// A small thread pool, whose threads are started with the first job. Jobs must not share data. All member functions
/// must be called from the same thread.
class ThreadPool {
public:
    class Job {
        friend class ThreadPool;
        enum class State { Waiting, Running, Done };
        std::function<Task<>()> createTask;
        std::optional<Task<>> task;  // web build only, where jobs can be suspended between frames
        TaskStack taskStack;
        State state = State::Waiting;
    };

    ~ThreadPool() { ShutDown(); }

    /// If true, worker threads run at low priority, so that the main thread gets most of the CPU time when all cores
    /// are busy. Must be set before the first job.
    bool hasLowPriorityThreads = false;

    /// Adds a job, which can be a function or a Task. Jobs start in the order in which they were added, but
    /// low-priority jobs only start when no others are waiting.
    template <class Work>
    std::shared_ptr<Job> Submit(Work work, bool isLowPriority = false) {
        if constexpr (std::is_void_v<std::invoke_result_t<Work&>>) {
            auto task = [work = std::move(work)]() mutable -> Task<> {
                work();
                co_return;
            };
            return AddJob(std::move(task), isLowPriority);
        } else {
            return AddJob(std::move(work), isLowPriority);
        }
    }
    /// Raises a low-priority job to normal priority.
    void Prioritize(const Job& job) {
        const std::lock_guard lock(mutex);
        const auto found = std::ranges::find(lowPriorityJobs, &job, &std::shared_ptr<Job>::get);
        if (found == lowPriorityJobs.end()) return;
        normalPriorityJobs.push_back(std::move(*found));
        lowPriorityJobs.erase(found);
    }
    bool IsDone(const Job& job);
    /// Waits until the job is done. If no worker has started the job yet, it runs on the calling thread.
    void Finish(Job& job);
    /// Gives jobs half of the main thread's time, which speeds up loading but lowers the frame rate. Call every frame
    /// while a loading screen is shown. Only has an effect in the web build.
    void RequestExtraTime() { needsExtraTime = true; }
    /// Whether jobs currently get half of the main thread's time, which lowers the frame rate.
    bool HasExtraTime() const;
    /// Waits for running jobs and discards all others. Jobs added afterwards only run if they are passed to Finish.
    void ShutDown();

private:
    static constexpr int kThreadCount = 3;
    std::shared_ptr<Job> AddJob(std::function<Task<>()> createTask, bool isLowPriority);
    void RunJobs();
    void RunJob(Job& job, std::unique_lock<std::mutex>& lock);
    void ResumeJob(Job& job, bool (*isTimeOver)());  ///< web build only

    std::mutex mutex;
    std::condition_variable workAvailable, jobFinished;
    std::deque<std::shared_ptr<Job>> normalPriorityJobs, lowPriorityJobs;
    std::vector<std::thread> threads;
    bool isShuttingDown = false, needsExtraTime = false;
};

}  // namespace Corvane::Engine
