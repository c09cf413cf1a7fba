#pragma once

#include "game/match/director/MatchStage.h"

namespace Corvane::KeldarFootball {

/// The end of a period or shoot-out, from the final whistle until the result window has closed.
class PeriodEnd {
public:
    explicit PeriodEnd(MatchStage& stage) : stage(stage) {}

    /// Returns the content of the result window, and what follows the break.
    MatchBreak DescribeBreak() const;
    /// The winner of the shoot-out if there was one, otherwise the winner on aggregate. nullptr after a draw.
    Team* Winner() const;
    /// Opens the result window after a short delay and waits until it has closed. `result` is nullptr if the match
    /// continues. If `hasCloseUp` is true, a close-up is already showing, and its camera is kept.
    Routine Show(const MatchBreak& matchBreak, const MatchReport* result, bool hasCloseUp);
    /// Ends the break. Called when the result window has closed.
    void EndBreak();

private:
    TieBreak DecideTieBreak() const;
    void AdvanceClock(const MatchBreak& matchBreak);
    Routine EndBreakAfterDelay();

    MatchStage& stage;
};

}  // namespace Corvane::KeldarFootball
