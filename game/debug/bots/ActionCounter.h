#pragma once

#include "game/modes/ProgressEvents.h"

namespace Corvane::KeldarFootball {

/// Counts the player's actions for as long as it exists, based on the same progress updates that quests and
/// achievements receive.
class ActionCounter final : public ProgressTracker {
public:
    void UpdateQuest(int id, int var1, int var2, float more) override;
    /// All counts in one line, such as "passes=37 tackles=30 slides=2 tricks=10 metres=927".
    std::string Summary() const;

private:
    int passes = 0, tackles = 0, slides = 0, tricks = 0;
    float metres = 0;
};

}  // namespace Corvane::KeldarFootball
