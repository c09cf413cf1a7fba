#pragma once

#include "game/menu/pieces/RowList.h"
#include "game/modes/MatchMode.h"
#include "game/modes/SeasonScheduler.h"

namespace Corvane::KeldarFootball {

/// A list of games in the order of play, with their scores. The next one is framed and scrolled into view.
class FixtureList : public RowList {
public:
    static void Describe(Type<FixtureList>& type) { type.Base<RowList>(); }
    struct Fixture {
        const IScheduledGame* game = nullptr;
        std::string score;                          ///< empty if it hasn't been played
        MatchOutcome outcome = MatchOutcome::None;  ///< for the player; sets the colour of the score
    };
    /// `next`: index of the next game; if there is none, their number, which shows the end of the list.
    void Show(std::span<const Fixture> fixtures, size_t next, int mine);
    /// Shows the league games of `mine`, coloured by its results.
    void Show(const std::vector<SeasonScheduleGame>& games, int mine);
};

}  // namespace Corvane::KeldarFootball
