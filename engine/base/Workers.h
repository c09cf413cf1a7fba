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

/// A small thread pool. Jobs must only access their own data. All functions must be called from the same thread. The
/// threads start with the first job.
class Workers {
public:
    class Job {
        friend class Workers;
        enum class State { Waiting, Running, Done };
        std::function<Task<>()> work;
        std::optional<Task<>> task;  // web build only: can be suspended between frames
        TaskStack calls;
        State state = State::Waiting;
    };

    ~Workers() { End(); }

    /// Lowers the priority of the threads, so that the caller gets most of the time on busy cores. Not useful if the
    /// caller mostly waits for workers. Set it before the first job.
    bool hasLowPriority = false;

    /// Adds a job: a function or a task. Jobs start in the order in which they were added, but those with low priority
    /// only when no others are waiting.
    template <class Work>
    std::shared_ptr<Job> Begin(Work work, bool isLowPriority = false) {
        if constexpr (std::is_void_v<std::invoke_result_t<Work&>>) {
            auto task = [work = std::move(work)]() mutable -> Task<> {
                work();
                co_return;
            };
            return Add(std::move(task), isLowPriority);
        } else {
            return Add(std::move(work), isLowPriority);
        }
    }
    /// Gives a low-priority job normal priority.
    void Prioritize(const Job& job) {
        const std::lock_guard lock(mutex);
        const auto found = std::ranges::find(lowPriorityJobs, &job, &std::shared_ptr<Job>::get);
        if (found == lowPriorityJobs.end()) return;
        waiting.push_back(std::move(*found));
        lowPriorityJobs.erase(found);
    }
    bool IsDone(const Job& job);
    /// Waits until the job is done. If no worker has started it yet, it runs on the calling thread.
    void Finish(Job& job);
    /// Call this every frame while a loading screen is up. In the web build, workers then get half of the time.
    void RequestMoreTime() { needsMoreTime = true; }
    /// True if frames come late because workers currently get half of the time.
    bool HaveMoreTime() const;
    /// Waits for running jobs and discards all others. No more jobs can start.
    void End();

private:
    static constexpr int kThreads = 3;
    std::shared_ptr<Job> Add(std::function<Task<>()> work, bool isLowPriority);
    void RunJobs();
    void RunJob(Job& job, std::unique_lock<std::mutex>& lock);
    void ResumeJob(Job& job, bool (*isTimeOver)());  ///< web build only

    std::mutex mutex;
    std::condition_variable workAvailable, jobFinished;
    std::deque<std::shared_ptr<Job>> waiting, lowPriorityJobs;
    std::vector<std::thread> threads;
    bool isEnding = false, needsMoreTime = false;
};

}  // namespace Corvane::Engine
