#pragma once

#include "game/menu/pieces/RowList.h"
#include "game/modes/MatchMode.h"
#include "game/modes/SeasonScheduler.h"

namespace Corvane::KeldarFootball {

/// A list of matches in chronological order, with their scores. The next match is highlighted with a frame and scrolled
/// into view.
class FixtureList : public RowList {
public:
    static void Describe(Type<FixtureList>& type) { type.Base<RowList>(); }
    struct Fixture {
        const IScheduledGame* game = nullptr;
        std::string score;                          ///< empty if the match hasn't been played
        MatchOutcome outcome = MatchOutcome::None;  ///< from the player's point of view; sets the colour of the score
    };
    /// `nextIndex`: index of the next match. If there is none, pass the number of fixtures, which scrolls to the end.
    void Show(std::span<const Fixture> fixtures, size_t nextIndex, int playerTeamId);
    /// Shows league matches. The scores are coloured by the results of the player's team.
    void Show(const std::vector<SeasonScheduleGame>& games, int playerTeamId);
};

}  // namespace Corvane::KeldarFootball
