#pragma once

#include "game/pitch/contracts/RouletteRandom.h"

namespace Corvane::KeldarFootball {

class BallOwner;
class Branka;
class GameSettings;
class JumpTargetMarker;
class PenaltyArrow;
class PlayerSelector;
class PowerBooster;
class RegionFactory;
class SoccerPlayer;
class TackleLine;
class Team;

/// All that footballers, ball, controls and team AI read from the match or tell it. The match director fills it in; so
/// does any scene that wants play without one. There is none in training levels and menus. Defaults are harmless.
class MatchRules {
public:
    MatchRules() : previous(instance) { instance = this; }
    virtual ~MatchRules() {
        if (instance == this) instance = previous;
    }
    MatchRules(const MatchRules&) = delete;
    MatchRules& operator=(const MatchRules&) = delete;

    /// The match of the scene, or none.
    static MatchRules* Instance() { return instance; }

    // ---- The state of play ----

    GameState gameState = GameState::Unknown;
    Ref<GameSettings> gameSettings;
    bool gameIsRunning = false;                                                      ///< the match clock runs
    bool isThrowIn = false;                                                          ///< one is being prepared or taken
    bool isKickIn = false;                                                           ///< a goal kick is under way
    bool lockedByKickoff = false;                                                    ///< input waits for the kick-off
    bool canShootPenalty = false, canShootCorner = false, canShootFreeKick = false;  ///< the human may take it now
    bool isPenaltyShootout = false;
    bool playerCanControl = true;     ///< the human may steer footballers
    bool standardSide = false;        ///< of the current set piece; kicks pass its negation as their left flag
    Ref<BallOwner> controlledPlayer;  ///< the footballer that the human steers
    float baseSpeed = 1, baseAnimSpeed = 1;
    RouletteRandom roulette{-1};   ///< where in the goal a computer aims
    Ref<Object> brankaL, brankaR;  ///< goals register themselves below these

    /// Open play runs and no transition hides it.
    virtual bool IsPlaying() const { return false; }
    virtual bool HasTransition() const { return false; }
    virtual bool IsPaused() const { return false; }
    /// The ball ignores goals, lines and keepers.
    virtual bool BallIsLocked() const { return false; }
    virtual bool GameShouldFinish() const { return false; }
    virtual Team* OtherTeam(const Team*) const { return nullptr; }
    virtual class RegionFactory* RegionFactory() const { return nullptr; }
    virtual SpecialMode Mode() const { return SpecialMode::None; }

    // ---- Who is steered ----

    Event<BallOwner*> PlayerSwitched;
    virtual void SwitchControlledPlayer(BallOwner*, bool /*ignoreTimer*/, bool /*force*/) {}
    virtual bool IsStandardTaker(const SoccerPlayer*) const { return false; }

    // ---- Set pieces ----

    /// Yaw and elevation of the aiming arrow, in degrees.
    virtual Vec2 ShootingAngle() const { return {0, 0}; }
    virtual void SetShootingArrow(float /*x*/, float /*y*/, bool /*noClamp*/) {}
    /// Moves the arrow by the stick for one frame.
    virtual void UpdateShootingArrow(float /*x*/, float /*y*/) {}
    virtual void PenaltyShotStart(bool /*attacking*/) {}
    virtual void CornerKickStart() {}
    virtual void ThrowStart() {}
    virtual void BrankarKickinFinish() {}
    virtual void SetGoalKeeperHasBall() {}
    bool WasGK_KickIn() const { return wasGK_KickIn; }
    /// The keeper has kicked the ball in; that also ends his holding it.
    virtual void SetWasGK_KickIn(bool value) { wasGK_KickIn = value; }

    // ---- What the ball reports ----

    virtual void Goal(Team* /*scorer*/, bool /*ownGoal*/) {}
    virtual void BehindGoal(Branka*, BallOwner* /*previousOwner*/, bool /*wasPunch*/) {}
    virtual void Aut(bool /*debugHome*/, bool /*debugAway*/) {}

    // ---- Statistics ----

    virtual void StatUpdated(TeamSide, GameStatType, bool /*complete*/) {}
    virtual void StatUpdatedF(GameStatType, float /*value*/) {}
    virtual void PassStart(TeamSide) {}
    virtual void ShotStart(TeamSide) {}
    virtual void ShotOnTarget(TeamSide, bool /*gkSave*/) {}
    virtual void ShotOffTarget(TeamSide) {}
    virtual void UpdatePosession(BallOwner*) {}

    // ---- Celebrations ----

    virtual void CelebrationFinished(SoccerPlayer*, int /*index*/) {}
    virtual void CryFinished(SoccerPlayer*, int /*index*/) {}

    // ---- Clock, cameras and display ----

    virtual void StartClock() {}
    virtual int CameraMode() const { return 0; }
    virtual void SwitchVirtualCamera(int /*index*/) {}
    virtual void ToggleBrankaEnabled(bool /*isLeft*/, bool /*on*/) {}
    /// The countdown while a keeper holds the ball.
    virtual void ToggleTimer(bool) {}
    virtual bool IsTimerActive() const { return false; }
    virtual void UpdateBrankarTimer(int /*seconds*/) {}
    virtual void SwipeTrailForceHide() {}

    Ref<PenaltyArrow> penaltyArrow;
    Ref<PowerBooster> powerBooster;
    Ref<TackleLine> tackleLine;
    Ref<PlayerSelector> playerSelector;
    Ref<Camera> uiCamera;

    // ---- The tutorial of a practice shoot-out ----

    virtual bool IsPratciseShootoutTutorialAttack() const { return false; }
    virtual bool IsPratciseShootoutTutorialDefend() const { return false; }
    virtual void SetPratciseShootoutTutorialHand(bool /*active*/, bool /*isAttacking*/) {}

protected:
    bool wasGK_KickIn = false;

private:
    static inline MatchRules* instance = nullptr;
    MatchRules* previous;
};

}  // namespace Corvane::KeldarFootball
