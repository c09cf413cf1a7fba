#include "engine/base/Workers.h"

#include <algorithm>

#include <emscripten.h>
#include <emscripten/eventloop.h>

// The web build has only one thread, so jobs run between frames, a little at a time.

namespace Corvane::Engine {

namespace {
constexpr double kMilliseconds = 3;  // working time, before the browser can do something else
constexpr double kLeastIfAwaited = 12, kMostIfAwaited = 100;
double end = 0;  // of this time slice
int turns = 0;   // id of the browser's interval timer that calls Serve; 0: not running
bool IsTimeOver() { return emscripten_get_now() >= end; }
}  // namespace

std::shared_ptr<Workers::Job> Workers::Add(std::function<Task<>()> work, bool canWait) {
    auto job = std::make_shared<Job>();
    job->work = std::move(work);
    if (isEnding) return job;
    (canWait ? patient : waiting).push_back(job);
    const auto serve = [](void* workers) { static_cast<Workers*>(workers)->Serve(); };
    if (turns == 0) turns = emscripten_set_interval(serve, 0, this);
    return job;
}

void Workers::Serve() {
    const double now = emscripten_get_now(), pages = now - end;  // time since the last slice
    const double soon = now + kMilliseconds;
    const double late = now + std::clamp(pages, kLeastIfAwaited, kMostIfAwaited);
    const bool hurries = std::exchange(isAwaited, false);
    while (!waiting.empty() || !patient.empty()) {
        end = hurries && !waiting.empty() ? late : soon;  // jobs that can wait never get more time
        if (IsTimeOver()) return;
        const std::shared_ptr<Job> next = waiting.empty() ? patient.front() : waiting.front();
        GoOn(*next, IsTimeOver);
    }
    emscripten_clear_interval(std::exchange(turns, 0));
}

void Workers::GoOn(Job& job, bool (*isTimeOver)()) {
    if (!job.task) job.task.emplace(job.work()).Begin(job.calls);
    job.calls.isTimeOver = isTimeOver;
    if (!job.calls.GoOn()) return;
    for (auto* jobs : {&waiting, &patient}) {
        std::erase_if(*jobs, [&](const auto& other) { return other.get() == &job; });
    }
    job.task.reset();
    job.work = nullptr;  // destroys its captures, too
    job.state = Job::State::Done;
}

bool Workers::IsDone(const Job& job) { return job.state == Job::State::Done; }

void Workers::Finish(Job& job) {
    if (!IsDone(job)) GoOn(job, nullptr);
}

bool Workers::AreHurrying() const { return isAwaited && turns != 0; }

void Workers::End() {
    isEnding = true;
    waiting.clear();
    patient.clear();
    if (turns != 0) emscripten_clear_interval(std::exchange(turns, 0));
}

}  // namespace Corvane::Engine
