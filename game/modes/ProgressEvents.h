#pragma once

#include "engine/base/Registration.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Receives events that count towards achievements or quests. Implementations ignore unknown ids.
class ProgressTracker {
public:
    virtual ~ProgressTracker() = default;
    virtual void UpdateAchiev(int /*achievementId*/, float /*amount*/) {}
    virtual void ResetAchiev(int /*achievementId*/) {}
    virtual void UpdateQuest(int /*questId*/, int /*firstEventValue*/, int /*secondEventValue*/, float /*distance*/) {}
    /// The index that identifies a cup in quests, or -1 if the game mode isn't a cup.
    virtual int CupIndexOf(GameType) { return -1; }
};

/// Reports events to all registered ProgressTrackers, so that matches, levels and menus don't depend on the code for
/// achievements and quests.
class ProgressEvents {
public:
    static void UpdateAchiev(int achievementId, float amount = 1) {
        for (ProgressTracker* tracker : Registry<ProgressTracker>::All()) tracker->UpdateAchiev(achievementId, amount);
    }
    /// Resets an achievement's streak of consecutive successes.
    static void ResetAchiev(int achievementId) {
        for (ProgressTracker* tracker : Registry<ProgressTracker>::All()) tracker->ResetAchiev(achievementId);
    }
    /// Reports an event to all quests with this id. Some quests require certain conditions, such as the weather
    /// (`firstEventValue`) and the stadium (`secondEventValue`). `distance` is in metres, for distance quests.
    static void UpdateQuest(int questId, int firstEventValue = 0, int secondEventValue = 0, float distance = 0) {
        for (ProgressTracker* tracker : Registry<ProgressTracker>::All())
            tracker->UpdateQuest(questId, firstEventValue, secondEventValue, distance);
    }
    static int CupIndexOf(GameType type) {
        int index = -1;
        for (ProgressTracker* tracker : Registry<ProgressTracker>::All())
            index = std::max(index, tracker->CupIndexOf(type));
        return index;
    }
};

}  // namespace Corvane::KeldarFootball
