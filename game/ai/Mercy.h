#pragma once

namespace Corvane::KeldarFootball {
class BallOwner;
class SoccerPlayer;
}  // namespace Corvane::KeldarFootball

namespace Corvane::KeldarFootball::AI::v2 {

class AiTestTeam;

/// Decides whether an AiTestTeam goes easy on the person against whom it plays.
///
/// It spares whoever is far behind in shots on target, so that no match becomes a rout. It spares a beginner from the
/// first such shot against him until he leads in them: a short match would soon be over. A beginner is a person who had
/// hardly won or passed the ball by then, and doesn't often run with it from afar to before the goal.
///
/// Opponents who spare a person keep the ball for longer, so that he can win it, miss the goal more often, and contest
/// fewer free balls. When he has just won the ball, they don't tackle. docs/decisions.md has the reasons.
class Mercy {
public:
    explicit Mercy(const AiTestTeam& team) : team(team) {}

    /// True if the team goes easy on the person. Never true against a computer.
    bool SparesPerson() const;
    /// True for the first seconds after a spared person has won the ball: nobody tackles his footballers, unless one
    /// sprints or has done a trick. Whoever can do that needs no help, nor does who keeps the ball by passes.
    bool LeavesCarrierAlone() const;

    // ---- For its team ----

    /// Takes note of who has got the ball, and whether the team had it before.
    void BallOwnerChanged(const BallOwner& owner, bool hadBall);
    /// Called in every tick.
    void Update(float dt);

private:
    static const SoccerPlayer* Carrier();
    int LeadInShots() const;
    void CountRuns();
    void JudgePerson();

    const AiTestTeam& team;
    float keptFor = 0;             // seconds of play since a team won the ball from the other
    bool hasTricked = false;       // the carrier, since he got the ball
    int theirWins = 0;             // of the ball, by the opponents
    int theirPasses = 0;           // from opponent to opponent
    int theirRuns = 0;             // with the ball, from afar to before the goal
    bool isRunnerThrough = false;  // such a run has ended before the goal, and he still has the ball
    bool meetsBeginner = false;
};

}  // namespace Corvane::KeldarFootball::AI::v2
