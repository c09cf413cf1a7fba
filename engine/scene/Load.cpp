#include "engine/scene/Load.h"

#include <iterator>
#include <utility>

namespace Corvane::Engine {

std::shared_ptr<Load> Loads::Begin(Work work, int frames) {
    auto load = std::make_shared<Load>();
    Begin(load, std::move(work), frames);
    return load;
}

void Loads::Begin(std::shared_ptr<Load> load, Work work, int frames) {
    running.push_back({std::move(load), std::move(work), frames});
}

void Loads::Hold() { resting = std::exchange(running, {}); }

void Loads::Release() {
    running.insert(running.begin(), std::make_move_iterator(resting.begin()), std::make_move_iterator(resting.end()));
    resting.clear();
}

void Loads::Step() {
    auto due = std::exchange(running, {});  // what begins from here on waits for the next frame
    for (Running& load : due) {
        if (--load.frames > 0) {
            running.push_back(std::move(load));
            continue;
        }
        load.load->status = load.work() ? LoadStatus::Succeeded : LoadStatus::Failed;
        load.load->progress = 1;
        load.load->finished.Raise(*load.load);
    }
}

}  // namespace Corvane::Engine
