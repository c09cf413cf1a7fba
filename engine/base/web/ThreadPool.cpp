#include "engine/base/ThreadPool.h"

#include <algorithm>

#include <emscripten.h>
#include <emscripten/eventloop.h>

// The web build has only one thread, so jobs run between frames, in short time slices.

namespace Corvane::Engine {

namespace {
constexpr double kSliceLength = 3;  // in milliseconds; after each slice, the browser can do other work
constexpr double kMinLongSlice = 12, kMaxLongSlice = 100;
double currentSliceEnd = 0;
int timerId = 0;  // id of the interval that calls RunJobs; 0 if it isn't running
bool IsTimeOver() { return emscripten_get_now() >= currentSliceEnd; }
}  // namespace

std::shared_ptr<ThreadPool::Job> ThreadPool::AddJob(std::function<Task<>()> createTask, bool isLowPriority) {
    auto job = std::make_shared<Job>();
    job->createTask = std::move(createTask);
    if (isShuttingDown) return job;
    (isLowPriority ? lowPriorityJobs : normalPriorityJobs).push_back(job);
    if (timerId == 0) {
        currentSliceEnd = emscripten_get_now();  // time without jobs must not lengthen the first slice
        timerId = emscripten_set_interval([](void* pool) { static_cast<ThreadPool*>(pool)->RunJobs(); }, 0, this);
    }
    return job;
}

void ThreadPool::RunJobs() {
    const double now = emscripten_get_now(), browserTime = now - currentSliceEnd;  // time since the last slice
    const double sliceEnd = now + kSliceLength;
    const double longSliceEnd = now + std::clamp(browserTime, kMinLongSlice, kMaxLongSlice);
    const bool getsExtraTime = std::exchange(needsExtraTime, false);
    while (!normalPriorityJobs.empty() || !lowPriorityJobs.empty()) {
        // Low-priority jobs never get extra time.
        currentSliceEnd = getsExtraTime && !normalPriorityJobs.empty() ? longSliceEnd : sliceEnd;
        if (IsTimeOver()) return;
        const std::shared_ptr<Job> next =
            normalPriorityJobs.empty() ? lowPriorityJobs.front() : normalPriorityJobs.front();
        ResumeJob(*next, IsTimeOver);
    }
    emscripten_clear_interval(std::exchange(timerId, 0));
}

void ThreadPool::ResumeJob(Job& job, bool (*isTimeOver)()) {
    if (!job.task) job.task.emplace(job.createTask()).PushOnto(job.taskStack);
    job.taskStack.isTimeSliceOver = isTimeOver;
    if (!job.taskStack.TryFinish()) return;
    for (auto* jobs : {&normalPriorityJobs, &lowPriorityJobs}) {
        std::erase_if(*jobs, [&](const auto& other) { return other.get() == &job; });
    }
    job.task.reset();
    job.createTask = nullptr;  // also destroys its captures
    job.state = Job::State::Done;
}

bool ThreadPool::IsDone(const Job& job) { return job.state == Job::State::Done; }

void ThreadPool::Finish(Job& job) {
    if (!IsDone(job)) ResumeJob(job, nullptr);
}

bool ThreadPool::HasExtraTime() const { return needsExtraTime && timerId != 0; }

void ThreadPool::ShutDown() {
    isShuttingDown = true;
    normalPriorityJobs.clear();
    lowPriorityJobs.clear();
    if (timerId != 0) emscripten_clear_interval(std::exchange(timerId, 0));
}

}  // namespace Corvane::Engine
