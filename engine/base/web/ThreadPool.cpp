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

std::shared_ptr<Workers::Job> Workers::Add(std::function<Task<>()> work, bool isLowPriority) {
    auto job = std::make_shared<Job>();
    job->work = std::move(work);
    if (isEnding) return job;
    (isLowPriority ? lowPriorityJobs : waiting).push_back(job);
    if (timerId == 0) {
        currentSliceEnd = emscripten_get_now();  // time without jobs must not lengthen the first slice
        timerId = emscripten_set_interval([](void* workers) { static_cast<Workers*>(workers)->RunJobs(); }, 0, this);
    }
    return job;
}

void Workers::RunJobs() {
    const double now = emscripten_get_now(), browserTime = now - currentSliceEnd;  // time since the last slice
    const double sliceEnd = now + kSliceLength;
    const double longSliceEnd = now + std::clamp(browserTime, kMinLongSlice, kMaxLongSlice);
    const bool getsMoreTime = std::exchange(needsMoreTime, false);
    while (!waiting.empty() || !lowPriorityJobs.empty()) {
        // Low-priority jobs never get more time.
        currentSliceEnd = getsMoreTime && !waiting.empty() ? longSliceEnd : sliceEnd;
        if (IsTimeOver()) return;
        const std::shared_ptr<Job> next = waiting.empty() ? lowPriorityJobs.front() : waiting.front();
        ResumeJob(*next, IsTimeOver);
    }
    emscripten_clear_interval(std::exchange(timerId, 0));
}

void Workers::ResumeJob(Job& job, bool (*isTimeOver)()) {
    if (!job.task) job.task.emplace(job.work()).Begin(job.calls);
    job.calls.isTimeOver = isTimeOver;
    if (!job.calls.Resume()) return;
    for (auto* jobs : {&waiting, &lowPriorityJobs}) {
        std::erase_if(*jobs, [&](const auto& other) { return other.get() == &job; });
    }
    job.task.reset();
    job.work = nullptr;  // also destroys its captures
    job.state = Job::State::Done;
}

bool Workers::IsDone(const Job& job) { return job.state == Job::State::Done; }

void Workers::Finish(Job& job) {
    if (!IsDone(job)) ResumeJob(job, nullptr);
}

bool Workers::HaveMoreTime() const { return needsMoreTime && timerId != 0; }

void Workers::End() {
    isEnding = true;
    waiting.clear();
    lowPriorityJobs.clear();
    if (timerId != 0) emscripten_clear_interval(std::exchange(timerId, 0));
}

}  // namespace Corvane::Engine
