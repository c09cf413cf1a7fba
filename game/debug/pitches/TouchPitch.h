#pragma once

#include <memory>

#include "game/debug/pitches/PracticePitch.h"

namespace Corvane::KeldarFootball {

/// Exercises, in the order of their keys 1 to 7.
enum class TouchSituation { OpenPlay, FreeKick, Corner, ThrowIn, GoalKick, Penalty, PenaltyAgainst, Count };

/// A small pitch for the touch controls: four footballers against two, and a goalkeeper on each side. If the ball goes
/// out, into a goal or to the opponents' goalkeeper, the exercise restarts.
class TouchPitch : public PracticePitch {
public:
    static void Describe(Type<TouchPitch>& type);

    /// Starts an exercise: positions all footballers, and makes the controls read their scheme again.
    void Stage(TouchSituation next);
    TouchSituation Situation() const { return situation; }
    PlayerInputManager& Controls() const { return *controls; }
    /// The footballer that the player controls.
    SoccerPlayer* Pawn() const { return static_cast<SoccerPlayer*>(controlledPlayer.Get()); }
    Vec2 AimAngle() const { return GameBase::Instance()->ShootingAngle(); }

    /// As in PracticePitch. If true, exercises don't restart by themselves, and the player's control scheme is restored
    /// at the end.
    bool BeginsSeries(std::string_view name);

    // ---- The rules ----

    void ThrowStart() override { KickTaken(true); }
    void CornerKickStart() override { KickTaken(true); }
    void PenaltyShotStart(bool) override { KickTaken(setPiece.kind == SetPiece::GoalKick); }
    void ToggleBrankaEnabled(bool isLeft, bool on) override;

    void OnStart() override;
    void OnDisable() override;
    void Update() override;

private:
    class Level;
    static void (TouchPitch::*const kPlace[])();

    /// The arrow starts halfway between its lowest and its highest elevation.
    void StageOurs(SetPiece::Kind kind, const KickPlace& positions);
    void PlaceOpenPlay();
    void PlaceFreeKick();
    void PlaceCorner();
    void PlaceThrowIn();
    void PlaceGoalKick();
    void PlacePenalty();
    void PlacePenaltyAgainst();

    /// Corners, throw-ins and goal kicks continue as open play.
    void KickTaken(bool playGoesOn);
    void OnOwnerChanged(BallOwner* owner);
    void TakeTheirPenalty();
    void Press(SoccerPlayer& dribbler) const;
    bool IsOver() const { return goals + outs > 0; }

    std::unique_ptr<Level> level;  // the rules of free kicks, which matches don't have
    TouchSituation situation = TouchSituation::OpenPlay;
    bool isWaitingForKick = false;
    bool comesBack = true;  // whether exercises restart by themselves
    float sinceStaged = 0, timeOver = 0;
    std::optional<bool> schemeBefore;  // the player's own setting
};

}  // namespace Corvane::KeldarFootball
