#pragma once

#include "game/match/director/MatchStage.h"

namespace Corvane::KeldarFootball {

/// Runs the end of a period or shoot-out, from the final whistle until the result window has closed.
class PeriodEnd {
public:
    explicit PeriodEnd(MatchStage& stage) : stage(stage) {}

    /// Returns what the result window shows, and how the match continues after the break.
    MatchBreak DescribeBreak() const;
    /// Returns the winner by penalties or on aggregate, or nullptr after a draw.
    Team* Winner() const;
    /// Opens the result window after a short delay, and waits until it has closed. `result` is nullptr if the match
    /// continues. If `hasCloseUp` is true, the camera isn't changed, because it already shows a close-up.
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
