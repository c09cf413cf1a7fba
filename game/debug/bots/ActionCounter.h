#pragma once

#include "game/modes/ProgressEvents.h"

namespace Corvane::KeldarFootball {

/// Counts the player's passes, tackles, slides and tricks during its lifetime. Receives the same progress updates as
/// quests and achievements.
class ActionCounter final : public ProgressTracker {
public:
    void UpdateQuest(int questId, int firstEventValue, int secondEventValue, float distance) override;
    /// All counts in one line, such as "passes=37 tackles=30 slides=2 tricks=10 metres=927".
    std::string Summary() const;

private:
    int passes = 0, tackles = 0, slides = 0, tricks = 0;
    float metres = 0;
};

}  // namespace Corvane::KeldarFootball
