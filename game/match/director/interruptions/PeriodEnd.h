#pragma once

#include "game/match/director/MatchStage.h"

namespace Corvane::KeldarFootball {

/// The end of a period or shoot-out, from the final whistle until the result window has closed.
class PeriodEnd {
public:
    explicit PeriodEnd(MatchStage& stage) : stage(stage) {}

    /// What the window shows, and what follows it.
    MatchBreak Describe() const;
    /// The winner of the shoot-out if there was one, otherwise of both legs together. nullptr after a draw.
    Team* Winner() const;
    /// Opens the result window after a short delay and waits until it has closed. `result` is nullptr if the match
    /// continues. `isFilmed`: a close-up is on, and its camera stays.
    Routine Show(const MatchBreak& shown, const MatchReport* result, bool isFilmed);
    /// Called when the window has closed.
    void EndBreak();

private:
    TieBreak Decide() const;
    void MoveClockOn(const MatchBreak& shown);
    Routine EndBreakLater();

    MatchStage& stage;
};

}  // namespace Corvane::KeldarFootball
