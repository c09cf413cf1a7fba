#include "engine/scene/Load.h"

#include <iterator>
#include <utility>

namespace Corvane::Engine {

std::shared_ptr<LoadOperation> LoadQueue::Begin(CompletionCallback onComplete, int frameDelay) {
    return running
        .emplace_back(RunningLoad{std::make_shared<LoadOperation>(), std::move(onComplete), frameDelay, {}, {}})
        .load;
}

std::shared_ptr<LoadOperation> LoadQueue::Begin(WorkerTask workerTask, CompletionCallback onComplete,
                                                bool isLowPriority) {
    const auto pixels = std::make_shared<size_t>(0);
    auto job = workers.Begin(
        [workerTask = std::move(workerTask), pixels]() -> Task<> { *pixels = co_await workerTask(); }, isLowPriority);
    running.push_back(
        {std::make_shared<LoadOperation>(), std::move(onComplete), 1, std::move(job), pixels, isLowPriority});
    return running.back().load;
}

void LoadQueue::Prioritize(const LoadOperation& load) {
    for (RunningLoad& entry : running) {
        if (entry.load.get() != &load || !std::exchange(entry.canWait, false)) continue;
        workers.Prioritize(*entry.job);
    }
}

bool LoadQueue::IsDue(RunningLoad& entry, FrameQuota& quota) {
    if (!entry.job) return --entry.framesLeft <= 0;
    if (quota.isExhausted) return false;
    if (quota.waitsForWorkers) workers.Finish(*entry.job);
    if (entry.canWait && !workers.IsDone(*entry.job)) return false;  // doesn't delay later loads
    quota.isExhausted = !workers.IsDone(*entry.job) ||
                        (quota.pixelCount > 0 && quota.pixelCount + *entry.pixelCount > kMaxPixelsPerFrame);
    if (!quota.isExhausted) quota.pixelCount += *entry.pixelCount;
    return !quota.isExhausted;
}

void LoadQueue::Suspend() { suspended = std::exchange(running, {}); }

void LoadQueue::Resume() {
    running.insert(running.begin(), std::make_move_iterator(suspended.begin()),
                   std::make_move_iterator(suspended.end()));
    suspended.clear();
}

void LoadQueue::Step(bool waitForWorkers) {
    due.swap(running);  // loads started from here on wait for the next frame
    FrameQuota quota{waitForWorkers};
    std::erase_if(due, [&](RunningLoad& entry) {
        if (!IsDue(entry, quota)) return false;
        entry.load->status = entry.onComplete() ? LoadStatus::Succeeded : LoadStatus::Failed;
        entry.load->progress = 1;
        entry.load->finished.Raise(*entry.load);
        return true;
    });
    running.insert(running.begin(), std::make_move_iterator(due.begin()), std::make_move_iterator(due.end()));
    due.clear();
}

}  // namespace Corvane::Engine
