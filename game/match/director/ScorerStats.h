#pragma once

#include "game/match/director/MatchStage.h"

namespace Corvane::KeldarFootball {

/// Counts the goals and assists of each footballer in a match.
class ScorerStats {
public:
    explicit ScorerStats(MatchStage& stage) : stage(stage) {}

    /// Credits a goal to the scorer and, unless it completes a hat-trick, to the teammate who assisted.
    GoalReport CreditGoal(Team& scoringTeam, SoccerPlayer* scorer, bool ownGoal);
    /// Returns the footballer's goals, own goals and assists so far.
    MatchReport::Footballer StatsOf(const SoccerPlayer& player) const;

private:
    void UpdateAchievements();

    MatchStage& stage;
    std::map<const SoccerPlayer*, MatchReport::Footballer>
        statsByPlayer;  // keyed by pointer instead of id, because a club may play against itself
};

}  // namespace Corvane::KeldarFootball
