#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Debug buttons on the daily quests screen.
class QuestTools : public Component {
public:
    static void Describe(Type<QuestTools>& type);
    /// Adds the debug buttons to the daily quests screen. Returns their root object, or nullptr if that screen doesn't
    /// exist.
    static Object* AddTo(const World& world);

    void CompleteQuest(int difficulty);
    void ResetQuests();
    /// Generates new quests and resets the reward track.
    void ResetAll();

private:
    template <class Function>
    void ChangeAndRefresh(Function&& change);
};

}  // namespace Corvane::KeldarFootball
