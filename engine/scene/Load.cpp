#include "engine/scene/Load.h"

#include <iterator>
#include <utility>

namespace Corvane::Engine {

std::shared_ptr<Load> Loads::Begin(TakeOver onComplete, int frames) {
    return running.emplace_back(Running{std::make_shared<Load>(), std::move(onComplete), frames, {}, {}}).load;
}

std::shared_ptr<Load> Loads::Begin(Work work, TakeOver onComplete, bool canWait) {
    const auto pixels = std::make_shared<size_t>(0);
    auto job = workers.Begin([work = std::move(work), pixels]() -> Task<> { *pixels = co_await work(); }, canWait);
    running.push_back({std::make_shared<Load>(), std::move(onComplete), 1, std::move(job), pixels, canWait});
    return running.back().load;
}

void Loads::Prefer(const Load& load) {
    for (Running& entry : running) {
        if (entry.load.get() != &load || !std::exchange(entry.canWait, false)) continue;
        workers.Prefer(*entry.job);
    }
}

bool Loads::IsDue(Running& entry, Share& quota) {
    if (!entry.job) return --entry.frames <= 0;
    if (quota.isOver) return false;
    if (quota.waits) workers.Finish(*entry.job);
    if (entry.canWait && !workers.IsDone(*entry.job)) return false;  // doesn't delay later loads
    quota.isOver = !workers.IsDone(*entry.job) || (quota.pixels > 0 && quota.pixels + *entry.pixels > kPixelsAFrame);
    if (!quota.isOver) quota.pixels += *entry.pixels;
    return !quota.isOver;
}

void Loads::Hold() { resting = std::exchange(running, {}); }

void Loads::Release() {
    running.insert(running.begin(), std::make_move_iterator(resting.begin()), std::make_move_iterator(resting.end()));
    resting.clear();
}

void Loads::Step(bool waitForWorkers) {
    due.swap(running);  // loads started from here on wait for the next frame
    Share quota{waitForWorkers};
    std::erase_if(due, [&](Running& entry) {
        if (!IsDue(entry, quota)) return false;
        entry.load->status = entry.takeOver() ? LoadStatus::Succeeded : LoadStatus::Failed;
        entry.load->progress = 1;
        entry.load->finished.Raise(*entry.load);
        return true;
    });
    running.insert(running.begin(), std::make_move_iterator(due.begin()), std::make_move_iterator(due.end()));
    due.clear();
}

}  // namespace Corvane::Engine
