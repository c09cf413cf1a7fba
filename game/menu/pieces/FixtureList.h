#pragma once

#include "game/menu/pieces/RowList.h"
#include "game/modes/MatchMode.h"
#include "game/modes/SeasonScheduler.h"

namespace Corvane::KeldarFootball {

/// Games in the order in which they are played, with their scores; the next one is framed and brought into view.
class FixtureList : public RowList {
public:
    static void Describe(Type<FixtureList>& type) { type.Base<RowList>(); }
    struct Fixture {
        const IScheduledGame* game = nullptr;
        std::string score;                          ///< empty: it has not been played
        MatchOutcome outcome = MatchOutcome::None;  ///< for the player: colours the score
    };
    /// `next` is the place of the next game among them; none beyond their end, which is shown then.
    void Show(std::span<const Fixture> fixtures, size_t next, int mine);
    /// A league's games of `mine`, as it saw them.
    void Show(const std::vector<SeasonScheduleGame>& games, int mine);
};

}  // namespace Corvane::KeldarFootball
