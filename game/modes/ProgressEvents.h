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
    /// The index that identifies a cup in quests, or -1 if the game mode isn't a cup.
    virtual int QuestCupIndex(GameType) { return -1; }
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
    /// Reports an event to all quests with this id. `detail1` and `detail2` describe conditions that some quests
    /// require, such as the weather and the stadium. `value` is the distance in metres, for distance quests.
    static void UpdateQuest(int id, int detail1 = 0, int detail2 = 0, float value = 0) {
        for (ProgressTracker* tracker : Registry<ProgressTracker>::All())
            tracker->UpdateQuest(id, detail1, detail2, value);
    }
    static int QuestCupIndex(GameType type) {
        int index = -1;
        for (ProgressTracker* tracker : Registry<ProgressTracker>::All())
            index = std::max(index, tracker->QuestCupIndex(type));
        return index;
    }
};

}  // namespace Corvane::KeldarFootball
