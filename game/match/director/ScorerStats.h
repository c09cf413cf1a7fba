#pragma once

#include "game/match/director/MatchStage.h"

namespace Corvane::KeldarFootball {

/// Counts the goals and assists of each footballer in a match.
class ScorerStats {
public:
    explicit ScorerStats(MatchStage& stage) : stage(stage) {}

    /// Records a goal and, if there was one, the assist. No assist is credited for a goal that completes a hat-trick.
    GoalReport CreditGoal(Team& scoringTeam, SoccerPlayer* scorer, bool ownGoal);
    /// The footballer's goals, own goals and assists so far.
    MatchReport::Footballer StatsOf(const SoccerPlayer& player) const;

private:
    void UpdateAchievements();

    MatchStage& stage;
    // Keyed by pointer instead of id, because a club may play against itself.
    std::map<const SoccerPlayer*, MatchReport::Footballer> statsByPlayer;
};

}  // namespace Corvane::KeldarFootball
