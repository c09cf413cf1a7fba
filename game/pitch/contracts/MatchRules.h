#pragma once

#include "game/pitch/contracts/GameBase.h"
#include "game/pitch/contracts/RouletteRandom.h"

namespace Corvane::KeldarFootball {

class Branka;
class GameSettings;

/// The interface through which footballers, the ball and the controls access a match. Instance() is nullptr in training
/// levels and menus.
class MatchRules : public GameBase {
public:
    MatchRules() : GameBase(SceneKind::Match) {}

    /// The scene's match, or nullptr.
    static MatchRules* Instance() { return static_cast<MatchRules*>(GameBase::Instance(SceneKind::Match)); }

    // ---- The state of play ----

    /// Whether play in a match is stopped. False in scenes without a match.
    static bool IsStopped() { return Instance() && !Instance()->IsPlaying(); }
    GameState gameState = GameState::Unknown;  ///< the current phase of the match
    Ref<GameSettings> gameSettings;
    bool gameIsRunning = false;    ///< true from the first kick-off of a period until its end
    bool lockedByKickoff = false;  ///< input is ignored until the kick-off
    bool isPenaltyShootout = false;
    bool playerCanControl = true;           ///< the player may control their footballers
    RouletteRandom shotTargetRoulette{-1};  ///< chooses where in the goal the AI aims
    Ref<Object> brankaL, brankaR;           ///< the parent objects of both goals, set by each goal

    virtual bool HasTransition() const { return false; }
    /// Whether the ball is dead, so that it can't score, go out or be caught by a goalkeeper.
    virtual bool BallIsLocked() const { return false; }
    virtual bool GameShouldFinish() const { return false; }
    virtual SpecialMode CurrentSpecialMode() const { return SpecialMode::None; }
    /// Whether a footballer is in the player's team, even while the AI controls that team.
    virtual bool IsInHumanTeam(const BallOwner*) const { return false; }

    // ---- Set pieces ----

    virtual void PenaltyShotStart(bool /*attacking*/) {}
    virtual void CornerKickStart() {}
    virtual void ThrowStart() {}
    virtual void BrankarKickinFinish() {}
    virtual void SetGoalKeeperHasBall() {}
    bool WasGK_KickIn() const { return wasGK_KickIn; }
    /// Sets whether a goalkeeper has just kicked the ball upfield.
    void SetWasGK_KickIn(bool value) { wasGK_KickIn = value; }

    // ---- Reported by the ball ----

    virtual void Goal(Team* /*scorer*/, bool /*ownGoal*/) {}
    virtual void BehindGoal(Branka*, BallOwner* /*lastToucher*/) {}
    virtual void Aut(bool /*debugHome*/, bool /*debugAway*/) {}

    // ---- Statistics ----

    virtual void StatUpdated(TeamSide, GameStatType, bool /*complete*/ = true) {}
    virtual void StatUpdatedF(GameStatType, float /*value*/) {}
    virtual void PassStart(TeamSide) {}
    virtual void ShotStart(TeamSide) {}
    virtual void ShotOnTarget(TeamSide, bool /*gkSave*/) {}
    virtual void ShotOffTarget(TeamSide) {}
    virtual void UpdatePosession(BallOwner*) {}
    /// The number of a team's shots on target, whether scored or saved.
    virtual int ShotsOnTarget(TeamSide) const { return 0; }

    // ---- Clock, cameras and display ----

    virtual void StartClock() {}
    virtual void SwitchVirtualCamera(int /*index*/) {}
    virtual void ToggleBrankaEnabled(bool /*isLeft*/, bool /*on*/) {}
    /// Shows or hides the countdown that limits how long the player's goalkeeper may hold the ball.
    virtual void ToggleTimer(bool /*isVisible*/) {}
    virtual bool IsTimerActive() const { return false; }
    virtual void UpdateBrankarTimer(int /*seconds*/) {}
    virtual void SwipeTrailForceHide() {}

    // ---- The tutorial of a practice shoot-out ----

    virtual bool IsPratciseShootoutTutorialAttack() const { return false; }
    virtual bool IsPratciseShootoutTutorialDefend() const { return false; }
    virtual void SetPratciseShootoutTutorialHand(bool /*active*/, bool /*isAttacking*/) {}

protected:
    bool wasGK_KickIn = false;
};

}  // namespace Corvane::KeldarFootball
