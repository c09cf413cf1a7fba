#pragma once

#include "game/debug/pitches/PracticePitch.h"

namespace Corvane::KeldarFootball {

/// A footballer with a ball, a teammate and an opponent, with just enough rules for set pieces. He gets the ball back
/// when it goes out. In "drill/second" and "drill/first" he is a legacy footballer of that generation. G changes it at
/// any time.
class Drill : public PracticePitch {
public:
    static void Describe(Type<Drill>& type);

    SoccerPlayer& Man() const { return *homePlayers[0]; }
    SoccerPlayer& Mate() const { return *homePlayers[1]; }
    SoccerPlayer& Opponent() const { return *awayPlayers[0]; }

    /// Stops everybody's actions, and puts the ball far away.
    void EndPlay();
    void SetUpThrowIn();
    void SetUpCorner();
    void SetUpPenalty();

    int celebrations = 0;

    // ---- The rules ----

    void ThrowStart() override { PlayOn(); }
    void CornerKickStart() override { PlayOn(); }
    void PenaltyShotStart(bool) override { PlayOn(); }
    void CelebrationFinished(SoccerPlayer* player, int index) override;

    void OnStart() override;
    void Update() override;

private:
    void BecomeOneOf(Ref<SoccerPlayer>& who, PlayerGeneration generation);
    /// Replaces the controlled footballer by one of the generation before, or the first by the current one.
    void ChangeGeneration();
    void MeetFreeBall();
    void Celebrate();
    void Restart();
    void Defend();

    float timeOut = 0;  // seconds since the ball went out
};

}  // namespace Corvane::KeldarFootball
