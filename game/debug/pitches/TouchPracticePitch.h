#pragma once

#include <memory>

#include "game/debug/pitches/PracticePitch.h"

namespace Corvane::KeldarFootball {

/// The exercises, in the order of the number keys 1 to 7 that start them.
enum class TouchExercise { OpenPlay, FreeKick, Corner, ThrowIn, GoalKick, Penalty, OpponentPenalty, Count };

/// A practice scene for the touch controls, with four footballers against two, and a goalkeeper on each side. The
/// exercise restarts when the ball goes out, into a goal or to the opponents' goalkeeper.
class TouchPracticePitch : public PracticePitch {
public:
    static void Describe(Type<TouchPracticePitch>& type);

    /// Starts an exercise: positions all footballers, and applies the current control scheme.
    void StartExercise(TouchExercise newExercise);
    TouchExercise CurrentExercise() const { return currentExercise; }
    PlayerInputManager& Controls() const { return *controls; }
    SoccerPlayer* ControlledFootballer() const { return static_cast<SoccerPlayer*>(controlledPlayer.Get()); }
    Vec2 AimAngles() const { return GameBase::Instance()->ShootingAngle(); }

    /// Whether a headless run should perform the test series `seriesName`. If so, also disables the automatic restart
    /// of exercises, and restores the player's control scheme at the end of the run.
    bool ShouldRunTestSeries(std::string_view seriesName);

    // ---- The rules ----

    void ThrowStart() override { OnKickTaken(true); }
    void CornerKickStart() override { OnKickTaken(true); }
    void PenaltyShotStart(bool) override { OnKickTaken(setPiece.kind == SetPiece::GoalKick); }
    void ToggleBrankaEnabled(bool isLeft, bool on) override;

    void OnStart() override;
    void OnDisable() override;
    void Update() override;

private:
    class FreeKickRules;
    static void (TouchPracticePitch::*const kSetupFunctions[])();

    /// Sets up a set piece that the player takes. The aiming arrow starts halfway between its lowest and its highest
    /// elevation.
    void SetUpHomeSetPiece(SetPiece::Kind kind, const SetPiecePositions& positions);
    void SetUpOpenPlay();
    void SetUpFreeKick();
    void SetUpCorner();
    void SetUpThrowIn();
    void SetUpGoalKick();
    void SetUpPenalty();
    void SetUpOpponentPenalty();

    /// Called when a set piece has been taken. `shouldResumePlay` is true if open play follows, as after corners,
    /// throw-ins and goal kicks.
    void OnKickTaken(bool shouldResumePlay);
    void OnOwnerChanged(BallOwner* owner);
    void TakeOpponentPenalty();
    void PressDribbler(SoccerPlayer& dribbler) const;
    bool IsBallOut() const { return goalCount + outOfPlayCount > 0; }

    std::unique_ptr<FreeKickRules> freeKickRules;  // rules for free kicks, which don't exist in matches
    TouchExercise currentExercise = TouchExercise::OpenPlay;
    bool isWaitingForKick = false;
    bool shouldRestartAutomatically = true;
    float timeSinceStart = 0, timeSinceEnd = 0;
    std::optional<bool> savedSwipeSetting;  // the player's own setting, to be restored
};

}  // namespace Corvane::KeldarFootball
