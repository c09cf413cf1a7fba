#pragma once

#include "game/match/director/MatchStage.h"

namespace Corvane::KeldarFootball {

/// The goals and assists of each footballer in a match.
class ScorerStats {
public:
    explicit ScorerStats(MatchStage& stage) : stage(stage) {}

    /// Credits a goal to its scorer and to the teammate who assisted. A goal that completes a hat-trick has no assist.
    GoalReport CreditGoal(Team& scoringTeam, SoccerPlayer* scorer, bool ownGoal);
    /// The goals, own goals and assists of this footballer so far.
    MatchReport::Footballer StatsOf(const SoccerPlayer& player) const;

private:
    void UpdateAchievements();

    MatchStage& stage;
    std::map<const SoccerPlayer*, MatchReport::Footballer>
        statsByPlayer;  // keyed by pointer instead of id, because a club may play against itself
};

}  // namespace Corvane::KeldarFootball
