#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

class BallOwner;
class PenaltyArrow;
class PowerBooster;
class SoccerPlayer;
class TackleLine;
class Team;

enum class PratciseGameMode { Unknown, Normal, Corner, PenaltyAttacking, PenaltyDefending, FreeKick };

/// All that footballers, ball, controls and team AI read from a training level or tell it. The level host fills it in.
/// There is none in a match: a level is no match that happens to be small. Defaults are harmless.
class LevelRules {
public:
    LevelRules() : previous(instance) { instance = this; }
    virtual ~LevelRules() {
        if (instance == this) instance = previous;
    }
    LevelRules(const LevelRules&) = delete;
    LevelRules& operator=(const LevelRules&) = delete;

    /// The level of the scene, or none.
    static LevelRules* Instance() { return instance; }

    PratciseGameMode mode = PratciseGameMode::Unknown;
    bool canShoot = false;    ///< the set-piece kick may be taken now
    bool waitForTap = false;  ///< the level waits for a tap to go on
    Ref<BallOwner> controlledPlayer;

    /// False once the level is over, decided, or between tries.
    virtual bool CanAcceptBall() const { return true; }
    virtual bool IsPaused() const { return false; }
    virtual bool IsResultUIHidden() const { return true; }
    virtual bool IsBubbleHidden() const { return true; }  ///< of the speech bubble that explains the level
    virtual int PratciseId() const { return 0; }          ///< of the career's definition
    virtual Team* OtherTeam(const Team*) const { return nullptr; }
    /// Whether the level is played against a computer's penalty that it decides beforehand, and so on for its corner.
    virtual FieldSide CornerSide() const { return FieldSide::Right; }
    virtual StadiumCornerSide CornerSubSide() const { return StadiumCornerSide::Bottom; }

    Event<BallOwner*> PlayerSwitched;
    virtual void SwitchControlledPlayer(BallOwner*, bool /*ignoreTimer*/, bool /*force*/) {}

    /// The ball's events of a frame, and objects that it or a footballer ran into.
    virtual void UpdateBallFlags(bool /*goal*/, bool /*behindGoal*/, bool /*aut*/) {}
    virtual void CheckpointEnter(Object& /*checkpoint*/, Object& /*who*/) {}
    virtual void NextStage() {}

    /// The distance that a swiped shot is measured by, if the level sets one.
    virtual bool HasLocalRefDistance(Vec3 /*ballPosition*/, float& distance) const {
        distance = 10000;
        return false;
    }
    /// Yaw and elevation of the aiming arrow, in degrees. As in a match, the yaw counts from where its base points.
    virtual Vec2 ShootingAngle() const { return {0, 0}; }
    virtual void SetShootingArrow(float /*x*/, float /*y*/) {}
    virtual void UpdateShootingArrow(float /*x*/, float /*y*/) {}
    virtual void NotifyPenaltyAngle(Vec2 /*angle*/) {}

    virtual void CelebrationFinished(SoccerPlayer*, int /*index*/) {}
    virtual void CryFinished(SoccerPlayer*, int /*index*/) {}

    Ref<TackleLine> tackleLine;
    Ref<PenaltyArrow> shootingArrow;
    Ref<PowerBooster> powerBooster;
    Ref<Camera> uiCamera;

private:
    static inline LevelRules* instance = nullptr;
    LevelRules* previous;
};

}  // namespace Corvane::KeldarFootball
