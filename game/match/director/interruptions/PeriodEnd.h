#pragma once

#include "game/match/director/MatchStage.h"

namespace Corvane::KeldarFootball {

/// The end of a period or of a shoot-out: from the last whistle until the window of its result has closed.
class PeriodEnd {
public:
    explicit PeriodEnd(MatchStage& stage) : stage(stage) {}

    /// What the window says, and what follows it.
    MatchBreak Describe() const;
    /// The winner of the shoot-out if there was one, else of both legs together. Null after a draw.
    Team* Winner() const;
    /// Opens the window after a moment, and waits until it has closed. `result`: null if the match goes on. `isFilmed`:
    /// a close-up is on, and its camera stays.
    Routine Show(const MatchBreak& shown, const MatchReport* result, bool isFilmed);
    /// The window has closed.
    void GoOn();

private:
    TieBreak Decide() const;
    void MoveClockOn(const MatchBreak& shown);
    Routine GoOnLater();

    MatchStage& stage;
};

}  // namespace Corvane::KeldarFootball
