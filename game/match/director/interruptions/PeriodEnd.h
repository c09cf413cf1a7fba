#pragma once

#include "game/match/director/MatchStage.h"

namespace Corvane::KeldarFootball {

/// Runs the end of a period or shoot-out, from the whistle until the result window has closed.
class PeriodEnd {
public:
    explicit PeriodEnd(MatchStage& stage) : stage(stage) {}

    /// The score to display during the break, and what follows: another period, a shoot-out or the end of the match.
    PeriodSummary SummarizePeriod() const;
    /// The team that has won the match (on aggregate after two legs) or the shoot-out. nullptr after a draw.
    Team* Winner() const;
    /// Opens the result window after a short delay, and waits until it has closed. `result` is nullptr if the match
    /// continues. If `hasCloseUp` is true, keeps the current close-up instead of switching the camera.
    Routine Show(const PeriodSummary& summary, const MatchReport* result, bool hasCloseUp);
    /// Ends the break. Called when the result window has closed.
    void EndBreak();

private:
    TieBreak DecideTieBreak() const;
    void AdvanceClock(const PeriodSummary& summary);
    Routine EndBreakAfterDelay();

    MatchStage& stage;
};

}  // namespace Corvane::KeldarFootball
