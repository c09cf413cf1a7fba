#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Buttons among the quests of the day.
class QuestTools : public Component {
public:
    static void Describe(Type<QuestTools>& type);
    /// Hangs them into the screen of the quests; null if that is not there.
    static Object* AddTo(const World& world);

    void CompleteQuest(int difficulty);
    void ResetQuests();
    /// Deals new quests, and empties the track of rewards.
    void ResetAll();

private:
    template <class Function>
    void Change(Function&& change);
};

}  // namespace Corvane::KeldarFootball
