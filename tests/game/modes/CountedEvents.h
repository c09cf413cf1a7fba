#pragma once

#include "game/modes/ProgressEvents.h"

namespace Corvane::KeldarFootball {

/// Collects the achievements and quests that are counted while it exists.
class CountedEvents {
public:
    static constexpr int kQuest = 1000;  ///< added to the id of a quest

    /// The ids that have been counted since the last call. They are negative for achievements that were reset.
    std::multiset<int> Take() { return std::exchange(tracker->ids, {}); }

private:
    struct Tracker final : ProgressTracker {
        void UpdateAchiev(int id, float) override { Add(id); }
        void ResetAchiev(int id) override { Add(-id); }
        void UpdateQuest(int id, int, int, float) override { Add(kQuest + id); }
        void Add(int id) {
            if (id != 0) ids.insert(id);  // some cups lack some achievements
        }
        std::multiset<int> ids;
    };
    const Registration<ProgressTracker, Tracker> tracker;
};

}  // namespace Corvane::KeldarFootball
