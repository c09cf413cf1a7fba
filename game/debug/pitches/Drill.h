#pragma once

#include "game/debug/pitches/PracticePitch.h"

namespace Corvane::KeldarFootball {

/// A practice scene with an attacker, a teammate and an opponent. The attacker gets the ball back whenever it goes out
/// of play. The scenes "drill/first" and "drill/second" start with a legacy attacker of the first or second generation.
/// Pressing G replaces the controlled footballer with one of the previous generation.
class Drill : public PracticePitch {
public:
    static void Describe(Type<Drill>& type);

    SoccerPlayer& Attacker() const { return *homePlayers[0]; }
    SoccerPlayer& Teammate() const { return *homePlayers[1]; }
    SoccerPlayer& Opponent() const { return *awayPlayers[0]; }

    /// Stops all footballers and moves the ball far away.
    void StopPlay();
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
    void SetGeneration(Ref<SoccerPlayer>& footballer, PlayerGeneration generation);
    /// Replaces the controlled footballer with one of the previous generation. After the first generation, continues
    /// with the current one.
    void SwitchToPreviousGeneration();
    void RunToIncomingPass();
    void BeginCelebration();
    void RestartExercise();
    void SetUpDefensiveExercise();

    float timeSinceOutOfPlay = 0;  // seconds since the ball went out
};

}  // namespace Corvane::KeldarFootball
