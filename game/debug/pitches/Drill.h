#pragma once

#include "game/debug/pitches/PracticePitch.h"

namespace Corvane::KeldarFootball {

/// A practice scene with a footballer who has the ball, a teammate and an opponent. It only has the rules needed for
/// set pieces. If the ball goes out, the footballer gets it back. In the scenes "drill/second" and "drill/first", he is
/// a legacy footballer of that generation. Pressing G switches the generation, except during set pieces.
class Drill : public PracticePitch {
public:
    static void Describe(Type<Drill>& type);

    SoccerPlayer& Footballer() const { return *homePlayers[0]; }
    SoccerPlayer& Teammate() const { return *homePlayers[1]; }
    SoccerPlayer& Opponent() const { return *awayPlayers[0]; }

    /// Stops all footballers and moves the ball far away.
    void EndPlay();
    void SetUpThrowIn();
    void SetUpCorner();
    void SetUpPenalty();

    int celebrationCount = 0;

    // ---- The rules ----

    void ThrowStart() override { EndSetPiece(); }
    void CornerKickStart() override { EndSetPiece(); }
    void PenaltyShotStart(bool) override { EndSetPiece(); }
    void CelebrationFinished(SoccerPlayer* player, int index) override;

    void OnStart() override;
    void Update() override;

private:
    void ReplaceByGeneration(Ref<SoccerPlayer>& footballer, PlayerGeneration generation);
    /// Switches the controlled footballer to the previous generation, or from the first generation to the current one.
    void ChangeGeneration();
    void MeetPass();
    void BeginCelebration();
    void RestartExercise();
    void SetUpDefence();

    float timeOutOfPlay = 0;  // seconds since the ball went out
};

}  // namespace Corvane::KeldarFootball
