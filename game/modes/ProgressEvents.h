#pragma once

#include "engine/base/Registration.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Adds events to the progress of achievements or quests. Unknown ids are ignored.
class ProgressTracker {
public:
    virtual ~ProgressTracker() = default;
    virtual void UpdateAchiev(int /*id*/, float /*value*/) {}
    virtual void ResetAchiev(int /*id*/) {}
    virtual void UpdateQuest(int /*id*/, int /*detail1*/, int /*detail2*/, float /*value*/) {}
    /// The index of a game mode in the list of modes that quests can require, or -1.
    virtual int NodePoolIndex(GameType) { return -1; }
};

/// Reports events to every registered ProgressTracker, using the achievement and quest ids in Core, so that matches,
/// levels and menus don't depend on the achievements and quests themselves.
class ProgressEvents {
public:
    static void UpdateAchiev(int id, float value = 1) {
        for (ProgressTracker* tracker : Registry<ProgressTracker>::All()) tracker->UpdateAchiev(id, value);
    }
    /// Resets an achievement's streak of consecutive successes.
    static void ResetAchiev(int id) {
        for (ProgressTracker* tracker : Registry<ProgressTracker>::All()) tracker->ResetAchiev(id);
    }
    /// Adds an event to all quests with this id. `detail1` and `detail2` describe the event, e.g. the weather and the
    /// stadium, and must meet the quest's conditions. `value` is only used for distances, in metres.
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
