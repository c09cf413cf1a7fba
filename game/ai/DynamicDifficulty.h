#pragma once

namespace Corvane::KeldarFootball {
class BallOwner;
class SoccerPlayer;
}  // namespace Corvane::KeldarFootball

namespace Corvane::KeldarFootball::AI::v2 {

class AiTestTeam;

/// Decides whether an AiTestTeam goes easy on the player.
///
/// It does if the player is far behind in shots on target, so that no match becomes a rout. With a beginner it does
/// from the first shot on target against them until they lead in shots on target, because a short match would soon be
/// over. A beginner is a player who had hardly won or passed the ball by then, and doesn't often run with it from far
/// away to in front of goal.
///
/// A team that goes easy on the player keeps the ball for longer, so that it can be won, misses the goal more often and
/// contests fewer free balls. It doesn't tackle when the player has just won the ball. docs/decisions.md has the
/// reasons.
class DynamicDifficulty {
public:
    explicit DynamicDifficulty(const AiTestTeam& team) : team(team) {}

    /// True if the team goes easy on the player. Never true against an AI team.
    bool IsGoingEasy() const;
    /// True for the first seconds after the player has won the ball, if the team goes easy on them. Nobody tackles
    /// their footballers then, unless one sprints or has done a trick. Players who can do that need no help, nor do
    /// those who keep the ball by passing.
    bool IsCarrierProtected() const;

    // ---- Called by its team ----

    /// Called when a footballer gets the ball. `hadBall` is whether the team had it before.
    void BallOwnerChanged(const BallOwner& owner, bool hadBall);
    void Update(float dt);

private:
    static const SoccerPlayer* Carrier();
    int LeadInShots() const;
    void CountRuns();
    void JudgePerson();

    const AiTestTeam& team;
    float keptFor = 0;             // seconds of play since the ball changed teams
    bool hasTricked = false;       // the carrier has done a trick since he got the ball
    int theirWins = 0;             // how many times the opponents won the ball
    int theirPasses = 0;           // passes between opponents
    int theirRuns = 0;             // their runs with the ball from far away to in front of goal
    bool isRunnerThrough = false;  // such a run has come to in front of goal, and the runner still has the ball
    bool meetsBeginner = false;
};

}  // namespace Corvane::KeldarFootball::AI::v2
