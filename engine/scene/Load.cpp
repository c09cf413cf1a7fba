#include "engine/scene/Load.h"

#include <iterator>
#include <utility>

namespace Corvane::Engine {

std::shared_ptr<LoadOperation> LoadQueue::StartLoad(CompletionCallback onComplete, int frameDelay) {
    return runningLoads
        .emplace_back(RunningLoad{std::make_shared<LoadOperation>(), std::move(onComplete), frameDelay, {}, {}})
        .operation;
}

std::shared_ptr<LoadOperation> LoadQueue::StartLoad(WorkerTask workerTask, CompletionCallback onComplete,
                                                    bool isLowPriority) {
    const auto pixels = std::make_shared<size_t>(0);
    auto job = threadPool.Submit(
        [workerTask = std::move(workerTask), pixels]() -> Task<> { *pixels = co_await workerTask(); }, isLowPriority);
    runningLoads.push_back(
        {std::make_shared<LoadOperation>(), std::move(onComplete), 1, std::move(job), pixels, isLowPriority});
    return runningLoads.back().operation;
}

void LoadQueue::Prioritize(const LoadOperation& load) {
    for (RunningLoad& entry : runningLoads) {
        if (entry.operation.get() != &load || !std::exchange(entry.isLowPriority, false)) continue;
        threadPool.Prioritize(*entry.job);
    }
}

bool LoadQueue::TryPrepareCompletion(RunningLoad& load, FrameQuota& quota) {
    if (!load.job) return --load.framesLeft <= 0;
    if (quota.isExhausted) return false;
    if (quota.framesWaitForWorkers) threadPool.Finish(*load.job);
    if (load.isLowPriority && !threadPool.IsDone(*load.job)) return false;  // doesn't delay later loads
    quota.isExhausted =
        !threadPool.IsDone(*load.job) ||
        (quota.imagePixelCount > 0 && quota.imagePixelCount + *load.imagePixelCount > kMaxImagePixelsPerFrame);
    if (!quota.isExhausted) quota.imagePixelCount += *load.imagePixelCount;
    return !quota.isExhausted;
}

void LoadQueue::Suspend() { suspendedLoads = std::exchange(runningLoads, {}); }

void LoadQueue::Resume() {
    runningLoads.insert(runningLoads.begin(), std::make_move_iterator(suspendedLoads.begin()),
                        std::make_move_iterator(suspendedLoads.end()));
    suspendedLoads.clear();
}

void LoadQueue::CompleteDueLoads(bool waitForWorkers) {
    dueLoads.swap(runningLoads);  // loads started from here on wait for the next frame
    FrameQuota quota{waitForWorkers};
    for (RunningLoad& load : dueLoads) {
        if (!TryPrepareCompletion(load, quota)) continue;
        load.operation->status = load.onComplete() ? LoadStatus::Succeeded : LoadStatus::Failed;
        load.operation->progress = 1;
        load.operation->finished.Raise(*load.operation);
    }
    std::erase_if(dueLoads, [](const RunningLoad& load) { return load.operation->IsDone(); });
    runningLoads.insert(runningLoads.begin(), std::make_move_iterator(dueLoads.begin()),
                        std::make_move_iterator(dueLoads.end()));
    dueLoads.clear();
}

}  // namespace Corvane::Engine
