#pragma once

#include "engine/base/Registration.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Receives events that count towards achievements or quests. Implementations ignore unknown ids.
class ProgressTracker {
public:
    virtual ~ProgressTracker() = default;
    virtual void UpdateAchiev(int /*id*/, float /*value*/) {}
    virtual void ResetAchiev(int /*id*/) {}
    virtual void UpdateQuest(int /*id*/, int /*detail1*/, int /*detail2*/, float /*value*/) {}
    /// Returns the index by which quests refer to a cup's game mode, or -1 for all other modes.
    virtual int NodePoolIndex(GameType) { return -1; }
};

/// Reports events to all registered ProgressTrackers, so that matches, levels and menus don't depend on the code for
/// achievements and quests.
class ProgressEvents {
public:
    static void UpdateAchiev(int id, float value = 1) {
        for (ProgressTracker* tracker : Registry<ProgressTracker>::All()) tracker->UpdateAchiev(id, value);
    }
    /// Resets an achievement's streak of consecutive successes.
    static void ResetAchiev(int id) {
        for (ProgressTracker* tracker : Registry<ProgressTracker>::All()) tracker->ResetAchiev(id);
    }
    /// Reports an event to all quests with this id. The event only counts if `detail1` and `detail2`, such as the
    /// weather and the stadium, meet the quest's conditions. `value` is a distance in metres, and ignored by all other
    /// quests.
    static void UpdateQuest(int id, int detail1 = 0, int detail2 = 0, float value = 0) {
        for (ProgressTracker* tracker : Registry<ProgressTracker>::All())
            tracker->UpdateQuest(id, detail1, detail2, value);
    }
    static int NodePoolIndex(GameType type) {
        int index = -1;
        for (ProgressTracker* tracker : Registry<ProgressTracker>::All())
            index = std::max(index, tracker->NodePoolIndex(type));
        return index;
    }
};

}  // namespace Corvane::KeldarFootball
