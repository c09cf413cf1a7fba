#pragma once

#include "game/match/director/MatchStage.h"

namespace Corvane::KeldarFootball {

class ScorerStats;

/// Makes footballers celebrate or show their disappointment, after a goal and after the match.
class Celebration {
public:
    Celebration(MatchStage& stage, ScorerStats& scorers) : stage(stage), scorers(scorers) {}

    Routine RunAfterGoal(Team& scoringTeam, bool ownGoal);
    /// Called when a footballer has finished celebrating or crying.
    void OnReactionFinished(SoccerPlayer* player);

    /// Makes both teams react to the result, and films one of the player's footballers.
    void ReactToResult(Team& winner);

private:
    void CountGoal(Team& scoringTeam);
    void Celebrate(Team& scoringTeam, SoccerPlayer& scorer);
    void PlaceForCelebration(const Team& scoringTeam, SoccerPlayer& scorer);
    void SetGoalPlayerPositions(Vec3 start, Vec3 celebrationSpot, const std::vector<Vec3>& cameras);
    void EndCelebration();
    void PlaceForKickoff(Team& kickingTeam);
    void FilmReaction();

    MatchStage& stage;
    ScorerStats& scorers;
    Ref<SoccerPlayer> lastFinishedFootballer;  ///< the last footballer who has finished celebrating or crying
};

}  // namespace Corvane::KeldarFootball
