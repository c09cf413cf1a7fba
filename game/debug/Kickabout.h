#pragma once

#include "game/pitch/contracts/MatchRules.h"

namespace Corvane::KeldarFootball {

class Stadium;
namespace AI::v2 {
class AiTest;
}

/// How play goes on after it was stopped.
enum class Restart { None, Kickoff, ThrowIn, GoalKick, Corner };

/// The rules of a match for a scene without one: kick-offs, throw-ins, goal kicks and corners, and a goalkeeper who
/// lets go of the ball. No clock, no referee, no end.
class Kickabout : public Component, public MatchRules {
public:
    static void Describe(Engine::Type<Kickabout>& type);

    bool startsByItself = true;
    Event<TeamSide> Passed, Shot;
    Event<TeamSide, bool> OnTarget;  ///< the team that defends; true when its keeper has the ball
    Event<Team&> Scored;
    Event<Restart, Team&> Stopped;  ///< how play will go on, and who begins

    /// None while play runs.
    Restart NextRestart() const { return restart; }
    /// Stops whatever goes on.
    void KickOff(Team& team);

    bool IsPlaying() const override;
    bool BallIsLocked() const override { return restart != Restart::None; }
    Team* OtherTeam(const Team* team) const override;
    class RegionFactory* RegionFactory() const override;

    void ThrowStart() override { Resume(); }
    void CornerKickStart() override { Resume(); }
    void Goal(Team* scorer, bool ownGoal) override;
    void BehindGoal(Branka* goal, BallOwner* previousOwner, bool wasPunch) override;
    void Aut(bool debugHome, bool debugAway) override;
    void PassStart(TeamSide side) override { Passed.Raise(side); }
    void ShotStart(TeamSide side) override { Shot.Raise(side); }
    void ShotOnTarget(TeamSide side, bool gkSave) override { OnTarget.Raise(side, gkSave); }
    void SwitchControlledPlayer(BallOwner* player, bool ignoreTimer, bool force) override;
    /// Nobody is steered until the next one is.
    void ReleaseControlledPlayer();

    void OnCreate() override;
    void Update() override;

private:
    void Stop(Restart next, Team& team);
    void Resume();
    void PlaceBall(Vec3 position);
    void StopEverybody();

    Routine TakeKickoff(Team& team);
    Routine TakeThrowIn(Team& team, Vec3 spot);
    Routine TakeGoalKick(Team& team);
    Routine TakeCorner(Team& team, StadiumCornerSide end);
    void MakeRoomForThrowIn(SoccerPlayer& thrower, Team& team);
    void KickLongBall(SoccerPlayer& keeper, bool isGoalKick);
    void WatchKeeper();

    Ref<AI::v2::AiTest> director;
    Restart restart = Restart::None;
    float keeperTime = 0;  // for which a keeper has held the ball
    Ref<RunningRoutine> restarting;
};

}  // namespace Corvane::KeldarFootball
