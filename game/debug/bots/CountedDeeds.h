#pragma once

#include "game/modes/Tally.h"

namespace Corvane::KeldarFootball {

/// What quests and achievements count of the human's play, for as long as this one listens to it too.
class CountedDeeds final : public TallyKeeper {
public:
    void UpdateQuest(int id, int var1, int var2, float more) override;
    /// "passes=37 tackles=30 slides=2 tricks=10 metres=927"
    std::string Spell() const;

private:
    int passes = 0, tackles = 0, slides = 0, tricks = 0;
    float metres = 0;
};

}  // namespace Corvane::KeldarFootball
