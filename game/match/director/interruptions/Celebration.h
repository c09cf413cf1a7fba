#pragma once

#include "game/match/director/MatchStage.h"

namespace Corvane::KeldarFootball {

class Scorers;

/// Celebration and grief: after a goal, until everybody is placed for the next kick-off, and after a match.
class Celebration {
public:
    Celebration(MatchStage& stage, Scorers& scorers) : stage(stage), scorers(scorers) {}

    Routine AfterGoal(Team& scoring, bool ownGoal);
    /// Called when a footballer has celebrated or cried.
    void EmotionFinished(SoccerPlayer* player);

    /// Makes both teams react to the result, and films one of the player's footballers.
    void AfterMatch(Team& winner);

private:
    void CountGoal(Team& scoring);
    void Celebrate(Team& scoring, SoccerPlayer& scorer);
    void PlaceForCelebration(const Team& scoring, SoccerPlayer& scorer);
    void SetGoalPlayerPositions(Vec3 start, Vec3 dance, const std::vector<Vec3>& eyes);
    void Clear();
    void PlaceForKickoff(Team& kicking);
    void FilmReaction();

    MatchStage& stage;
    Scorers& scorers;
    Ref<SoccerPlayer> lastFinished;  ///< the last footballer who has finished
};

}  // namespace Corvane::KeldarFootball
