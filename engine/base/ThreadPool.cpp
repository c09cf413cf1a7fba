#include "engine/base/ThreadPool.h"

#include <algorithm>

#include <SDL_thread.h>
#include <sys/resource.h>

namespace Corvane::Engine {

namespace {

/// Lowers the priority of the calling thread, so that the main thread gets more CPU time.
void LowerPriority() {
    constexpr int kNice = 5;              // gives a thread a third of the normal CPU time
    setpriority(PRIO_PROCESS, 0, kNice);  // on Linux, 0 means only the calling thread
}

}  // namespace

std::shared_ptr<ThreadPool::Job> ThreadPool::AddJob(std::function<Task<>()> createTask, bool isLowPriority) {
    auto job = std::make_shared<Job>();
    job->createTask = std::move(createTask);
    {
        const std::lock_guard lock(mutex);
        if (isShuttingDown) return job;
        while (threads.size() < kThreadCount) threads.emplace_back([this] { RunJobs(); });
        (isLowPriority ? lowPriorityJobs : normalPriorityJobs).push_back(job);
    }
    workAvailable.notify_one();
    return job;
}

void ThreadPool::RunJob(Job& job, std::unique_lock<std::mutex>& lock) {
    job.state = Job::State::Running;
    lock.unlock();
    job.createTask().Finish();
    job.createTask = nullptr;  // also destroys its captures
    lock.lock();
    job.state = Job::State::Done;
    jobFinished.notify_all();
}

void ThreadPool::RunJobs() {
    if (hasLowPriorityThreads) LowerPriority();
    std::unique_lock lock(mutex);
    while (true) {
        workAvailable.wait(
            lock, [this] { return isShuttingDown || !normalPriorityJobs.empty() || !lowPriorityJobs.empty(); });
        if (isShuttingDown) break;
        auto& next = normalPriorityJobs.empty() ? lowPriorityJobs : normalPriorityJobs;
        const std::shared_ptr<Job> job = std::move(next.front());
        next.pop_front();
        RunJob(*job, lock);
    }
    SDL_TLSCleanup();  // SDL stores the last error of each thread, but only frees it for threads that SDL started
}

bool ThreadPool::IsDone(const Job& job) {
    const std::lock_guard lock(mutex);
    return job.state == Job::State::Done;
}

void ThreadPool::Finish(Job& job) {
    std::unique_lock lock(mutex);
    if (job.state == Job::State::Waiting) {
        for (auto* jobs : {&normalPriorityJobs, &lowPriorityJobs}) {
            std::erase_if(*jobs, [&](const auto& other) { return other.get() == &job; });
        }
        return RunJob(job, lock);
    }
    jobFinished.wait(lock, [&] { return job.state == Job::State::Done; });
}

bool ThreadPool::HasExtraTime() const { return false; }  // always false, because workers run on other cores

void ThreadPool::ShutDown() {
    {
        const std::lock_guard lock(mutex);
        isShuttingDown = true;
        normalPriorityJobs.clear();
        lowPriorityJobs.clear();
    }
    workAvailable.notify_all();
    for (std::thread& thread : threads) thread.join();
    threads.clear();
}

}  // namespace Corvane::Engine
