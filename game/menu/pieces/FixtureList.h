#pragma once

#include "game/menu/pieces/RowList.h"
#include "game/modes/MatchMode.h"
#include "game/modes/SeasonScheduler.h"

namespace Corvane::KeldarFootball {

/// A list of matches in chronological order, with their scores. Highlights the next match and scrolls to it.
class FixtureList : public RowList {
public:
    static void Describe(Type<FixtureList>& type);
    struct Fixture {
        const IScheduledGame* game = nullptr;
        std::string score;                          ///< empty if the match hasn't been played
        MatchOutcome outcome = MatchOutcome::None;  ///< from the player's point of view; sets the colour of the score
    };
    /// Shows a list of matches. `nextIndex` is the index of the next match, or the number of fixtures if there is none.
    void Show(std::span<const Fixture> fixtures, size_t nextIndex, int playerTeamId);
    /// Shows league matches. The colour of each score shows whether the player's team won, drew or lost.
    void Show(const std::vector<SeasonScheduleGame>& games, int playerTeamId);

private:
    bool highlightsPlayerTeam = false;
};

}  // namespace Corvane::KeldarFootball
