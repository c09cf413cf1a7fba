#pragma once

#include "game/pitch/contracts/MatchRules.h"
#include "game/pitch/footballer/SoccerPlayer.h"

namespace Corvane::KeldarFootball {

class Sipka;

/// One footballer with a ball, a team-mate and an opponent. A person steers him with keys, stick or gamepad; the rules
/// are just enough for set pieces. What goes out comes back to him. In "drill/second" and "drill/first" he is one of an
/// earlier generation, and G changes that at any time.
class Drill : public MatchRules {
public:
    static void Describe(Type<Drill>& type);

    SoccerPlayer& Man() const { return *man; }
    SoccerPlayer& Mate() const { return *mate; }
    SoccerPlayer& Opponent() const { return *opponent; }

    // ---- What can be practised ----

    /// Everybody stands where the exercise begins; whoever has the ball has it at his feet.
    void Place(SoccerPlayer& player, Vec3 position, float yaw);
    void GiveBall(SoccerPlayer& player);
    void SetUpThrowIn();
    void SetUpCorner();
    void SetUpPenalty();
    void Press();
    /// The man in play goes on as one of the generation before, after the first as one of today's.
    void ChangeGeneration();
    /// Ends set pieces and actions.
    void EndPlay();

    int goals = 0, outs = 0, celebrations = 0;

    // ---- The rules ----

    bool IsPlaying() const override { return !setPiece; }
    Team* OtherTeam(const Team* team) const override { return team == home ? away : home; }
    void SwitchControlledPlayer(BallOwner* player, bool ignoreTimer, bool force) override;
    void ThrowStart() override { EndSetPiece(); }
    void CornerKickStart() override { EndSetPiece(); }
    void PenaltyShotStart(bool attacking) override;
    void Goal(Team*, bool) override { ++goals; }
    void BehindGoal(Branka*, BallOwner*, bool) override { ++outs; }
    void Aut(bool, bool) override { ++outs; }
    void CelebrationFinished(SoccerPlayer* player, int index) override;

    void OnStart() override;
    void Update() override;
    void LateStep() override;

private:
    void BecomeOneOf(Ref<SoccerPlayer>& who, PlayerGeneration generation);
    void SetUpTeams();
    void Aim(SetPiece::Kind kind, Vec3 from, float elevation);
    void PutBall(Vec3 position);
    void EndSetPiece();
    void MeetFreeBall();
    void Steer();
    void Act();
    void Pass();
    void Shoot();
    void Trick();
    void Slide();
    void Celebrate();
    void Restart();
    void Defend();
    void Dribble();

    Ref<SoccerPlayer> man, mate, opponent;
    Ref<Team> home, away;
    Ref<Object> eye;
    Ref<Sipka> directionArrow;  // under whom the person steers
    int settledOuts = 0;
    float timeOut = 0;  // since the ball went out
};

}  // namespace Corvane::KeldarFootball
