#pragma once

#include "game/match/director/MatchStage.h"

namespace Corvane::KeldarFootball {

class ScorerStats;

/// Makes footballers celebrate or show disappointment after a goal and at the end of the match.
class Celebration {
public:
    Celebration(MatchStage& stage, ScorerStats& scorerStats) : stage(stage), scorerStats(scorerStats) {}

    Routine RunAfterGoal(Team& scoringTeam, bool isOwnGoal);
    /// Called when a footballer's celebration or disappointed reaction has ended.
    void OnReactionFinished(SoccerPlayer* player);

    /// Makes both teams react to the result, and films one of the player's footballers.
    void ReactToResult(Team& winner);

private:
    void AddGoalToScore(Team& scoringTeam);
    void Celebrate(Team& scoringTeam, SoccerPlayer& scorer);
    void PlacePlayersForCelebration(const Team& scoringTeam, SoccerPlayer& scorer);
    void SetGoalPlayerPositions(Vec3 start, Vec3 celebrationSpot, const std::vector<Vec3>& cameraPositions);
    void EndCelebration();
    void PlacePlayersForKickoff(Team& kickingTeam);
    void SwitchToReactionCamera();

    MatchStage& stage;
    ScorerStats& scorerStats;
    Ref<SoccerPlayer> lastPlayerToFinishReaction;  ///< the last footballer who has finished celebrating or crying
};

}  // namespace Corvane::KeldarFootball
