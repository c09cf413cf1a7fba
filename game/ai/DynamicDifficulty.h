#pragma once

namespace Corvane::KeldarFootball {
class BallOwner;
class SoccerPlayer;
}  // namespace Corvane::KeldarFootball

namespace Corvane::KeldarFootball::AI::v2 {

class AiTestTeam;

/// Decides whether an AiTestTeam goes easy on the player.
///
/// The team goes easy if the player is far behind in shots on target, to prevent a rout. Against a beginner, it goes
/// easy from its first shot on target until the player leads in shots on target, because a short match could otherwise
/// be decided too early. A player counts as a beginner if they have seldom won and hardly passed the ball before that
/// first shot, have had no shot on target themselves, and seldom run with the ball from far away to the area in front
/// of goal.
///
/// A team that goes easy on the player keeps the ball for longer, so that the player can win it, misses the goal more
/// often and contests fewer loose balls. It doesn't tackle when the player has just won the ball. docs/decisions.md
/// explains the reasons.
class DynamicDifficulty {
public:
    explicit DynamicDifficulty(const AiTestTeam& team) : team(team) {}

    /// Whether the team goes easy on the player. Always false against an AI team.
    bool IsDifficultyReduced() const;
    /// Whether the player's carrier is protected from tackles. If the team goes easy on the player, the protection
    /// lasts for a few seconds after the player wins the ball or play resumes, unless the carrier sprints or does a
    /// trick.
    bool IsCarrierProtectedFromTackles() const;

    // ---- Called by the team ----

    /// Called when a footballer gets the ball. Counts how often the player's team wins and passes the ball.
    /// `teamHadBall` is true if this AI team had the ball before.
    void OnBallOwnerChanged(const BallOwner& owner, bool teamHadBall);
    void Update(float dt);

private:
    static const SoccerPlayer* BallCarrier();
    int OpponentShotsOnTarget() const;
    int ShotsOnTargetLead() const;
    void CountOpponentSoloRuns();
    void DetectBeginner();

    const AiTestTeam& team;
    float possessionTime = 0;          // seconds of play since the ball changed teams or play resumed
    bool hasCarrierDoneTrick = false;  // the carrier has done a trick since he got the ball
    int opponentBallWinCount = 0;
    int opponentPassCount = 0;
    // The number of times an opponent ran with the ball from far away to the area in front of goal.
    int opponentSoloRunCount = 0;
    // True once the opponent's current run has been counted, so that it isn't counted again.
    bool isCurrentSoloRunCounted = false;
    bool isOpponentBeginner = false;
};

}  // namespace Corvane::KeldarFootball::AI::v2
