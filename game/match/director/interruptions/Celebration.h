#pragma once

#include "game/match/director/MatchStage.h"

namespace Corvane::KeldarFootball {

class Scorers;

/// Joy and grief: after a goal, until everybody stands for the next kick-off, and after a match.
class Celebration {
public:
    Celebration(MatchStage& stage, Scorers& scorers) : stage(stage), scorers(scorers) {}

    Routine AfterGoal(Team& scoring, bool ownGoal);
    /// A footballer has danced or cried long enough.
    void EmotionFinished(SoccerPlayer* player);

    /// Lets both teams show how they feel about the result, and films one of the human's footballers.
    void AfterMatch(Team& winner);

private:
    void CountGoal(Team& scoring);
    void Celebrate(Team& scoring, SoccerPlayer& scorer);
    void PutOnStage(const Team& scoring, SoccerPlayer& scorer);
    void SetGoalPlayerPositions(Vec3 start, Vec3 dance, const std::vector<Vec3>& eyes);
    void Clear();
    void PlaceForKickoff(Team& kicking);
    void FilmFeelings();

    MatchStage& stage;
    Scorers& scorers;
    Ref<SoccerPlayer> hasShownFeelings;  ///< the last footballer whose dance or grief is over
};

}  // namespace Corvane::KeldarFootball
