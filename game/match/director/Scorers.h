#pragma once

#include "game/match/director/MatchStage.h"

namespace Corvane::KeldarFootball {

/// Who has scored and assisted in a match.
class Scorers {
public:
    explicit Scorers(MatchStage& stage) : stage(stage) {}

    /// Credits a goal to its scorer and to whoever assisted. A goal that completes a hat-trick has no assist.
    GoalNotice Credit(Team& scoring, SoccerPlayer* scorer, bool ownGoal);
    /// What this footballer has done so far: goals, own goals and assists.
    MatchReport::Man Of(const SoccerPlayer& player) const;

private:
    void CountForHuman();

    MatchStage& stage;
    std::map<const SoccerPlayer*, MatchReport::Man> men;  // a club may meet itself, so ids don't do
};

}  // namespace Corvane::KeldarFootball
