#include "engine/scene/Load.h"

#include <iterator>
#include <utility>

namespace Corvane::Engine {

std::shared_ptr<Load> Loads::Begin(TakeOver takeOver, int frames) {
    return running.emplace_back(Running{std::make_shared<Load>(), std::move(takeOver), frames, {}, {}}).load;
}

std::shared_ptr<Load> Loads::Begin(Work work, TakeOver takeOver, bool canWait) {
    const auto pixels = std::make_shared<size_t>(0);
    auto job = workers.Begin([work = std::move(work), pixels]() -> Task<> { *pixels = co_await work(); }, canWait);
    running.push_back({std::make_shared<Load>(), std::move(takeOver), 1, std::move(job), pixels, canWait});
    return running.back().load;
}

void Loads::Prefer(const Load& load) {
    for (Running& other : running) {
        if (other.load.get() != &load || !std::exchange(other.canWait, false)) continue;
        workers.Prefer(*other.job);
    }
}

bool Loads::IsDue(Running& load, Share& share) {
    if (!load.job) return --load.frames <= 0;
    if (share.isOver) return false;
    if (share.waits) workers.Finish(*load.job);
    if (load.canWait && !workers.IsDone(*load.job)) return false;  // doesn't hold up the others
    share.isOver = !workers.IsDone(*load.job) || (share.pixels > 0 && share.pixels + *load.pixels > kPixelsAFrame);
    if (!share.isOver) share.pixels += *load.pixels;
    return !share.isOver;
}

void Loads::Hold() { resting = std::exchange(running, {}); }

void Loads::Release() {
    running.insert(running.begin(), std::make_move_iterator(resting.begin()), std::make_move_iterator(resting.end()));
    resting.clear();
}

void Loads::Step(bool waits) {
    due.swap(running);  // loads that start from here on wait for the next frame
    Share share{waits};
    std::erase_if(due, [&](Running& load) {
        if (!IsDue(load, share)) return false;
        load.load->status = load.takeOver() ? LoadStatus::Succeeded : LoadStatus::Failed;
        load.load->progress = 1;
        load.load->finished.Raise(*load.load);
        return true;
    });
    running.insert(running.begin(), std::make_move_iterator(due.begin()), std::make_move_iterator(due.end()));
    due.clear();
}

}  // namespace Corvane::Engine
