#pragma once

namespace Corvane::KeldarFootball {
class BallOwner;
class SoccerPlayer;
}  // namespace Corvane::KeldarFootball

namespace Corvane::KeldarFootball::AI::v2 {

class AiTestTeam;

/// Decides whether an AiTestTeam goes easy on the player.
///
/// It does so if the player is far behind in shots on target, to prevent a rout. It goes easy on a beginner from the
/// first shot on target against them until they lead in shots on target, because a short match would otherwise soon be
/// over. A beginner is a player who had hardly won or passed the ball by then, and who seldom runs with it from far
/// away to the area in front of goal.
///
/// A team that goes easy on the player keeps the ball for longer, so that the player can win it, misses the goal more
/// often and contests fewer free balls. It doesn't tackle when the player has just won the ball. docs/decisions.md has
/// the reasons.
class DynamicDifficulty {
public:
    explicit DynamicDifficulty(const AiTestTeam& team) : team(team) {}

    /// True if the team goes easy on the player. Never true against an AI team.
    bool IsGoingEasy() const;
    /// True for the first seconds after the player has won the ball, if the team goes easy on them. Their carrier isn't
    /// tackled then, unless he sprints or has done a trick. Players who can do that need no help, and neither do those
    /// who keep the ball by passing.
    bool IsCarrierProtected() const;

    // ---- Called by its team ----

    /// Called when a footballer gets the ball. `hadBall` is whether the team had it before.
    void BallOwnerChanged(const BallOwner& owner, bool hadBall);
    void Update(float dt);

private:
    static const SoccerPlayer* Carrier();
    int LeadInShots() const;
    void CountRuns();
    void DetectBeginner();

    const AiTestTeam& team;
    float possessionTime = 0;          // seconds of play since the ball changed teams
    bool hasCarrierDoneTrick = false;  // the carrier has done a trick since he got the ball
    int opponentBallWins = 0;          // how many times the opponents won the ball
    int opponentPasses = 0;            // passes between opponents
    int opponentRuns = 0;  // how many times they ran with the ball from far away to the area in front of goal
    // Such a run has reached the area in front of goal, and the runner still has the ball.
    bool isRunnerThrough = false;
    bool isOpponentBeginner = false;
};

}  // namespace Corvane::KeldarFootball::AI::v2
