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
    virtual void UpdateQuest(int /*id*/, int /*var1*/, int /*var2*/, float /*value*/) {}
    /// The index of a game mode in the list of modes that quests can require, or -1.
    virtual int NodePoolIndex(GameType) { return -1; }
};

/// Reports events to every registered ProgressTracker, using the achievement and quest ids in Core, so that matches,
/// levels and menus don't depend on the achievements and quests themselves.
class ProgressEvents {
public:
    static void UpdateAchiev(int id, float value = 1) {
        for (ProgressTracker* keeper : Registry<ProgressTracker>::All()) keeper->UpdateAchiev(id, value);
    }
    /// Resets an achievement's streak of consecutive successes.
    static void ResetAchiev(int id) {
        for (ProgressTracker* keeper : Registry<ProgressTracker>::All()) keeper->ResetAchiev(id);
    }
    /// The meaning of `var1`, `var2` and `value` depends on the quest.
    static void UpdateQuest(int id, int var1 = 0, int var2 = 0, float value = 0) {
        for (ProgressTracker* keeper : Registry<ProgressTracker>::All()) keeper->UpdateQuest(id, var1, var2, value);
    }
    static int NodePoolIndex(GameType type) {
        int index = -1;
        for (ProgressTracker* keeper : Registry<ProgressTracker>::All())
            index = std::max(index, keeper->NodePoolIndex(type));
        return index;
    }
};

}  // namespace Corvane::KeldarFootball
