#pragma once

#include "game/pitch/contracts/GameBase.h"

namespace Corvane::KeldarFootball {

/// The state of play that is specific to training levels. Implemented by the level host. By default, functions do
/// nothing.
class LevelRules : public GameBase {
public:
    LevelRules() : GameBase(SceneKind::Level) {}

    /// The scene's level, or nullptr.
    static LevelRules* Instance() { return static_cast<LevelRules*>(GameBase::Instance(SceneKind::Level)); }

    bool canShoot = false;               ///< the player may shoot or take the set piece now
    bool waitForTap = false;             ///< the level waits for a tap to continue
    bool areShotsLimitedToGoal = false;  ///< shots always go towards the opposing goal, as in a match
    bool hasTrickCooldown = false;       ///< tricks have a cooldown, as in a match

    /// False between attempts, once the level is over or its outcome is decided, and whenever the level forbids it.
    virtual bool CanAcceptBall() const { return true; }
    virtual bool IsResultUIHidden() const { return true; }
    virtual bool IsBubbleHidden() const { return true; }  ///< the speech bubble that explains the level
    virtual int PratciseId() const { return 0; }          ///< the ID of the level's definition in the career

    /// Called with the ball's events in a frame, and when the ball or a footballer touches a checkpoint.
    virtual void UpdateBallFlags(bool /*goal*/, bool /*behindGoal*/, bool /*aut*/) {}
    virtual void CheckpointEnter(Object& /*checkpoint*/, Object& /*other*/) {}
    virtual void NextStage() {}

    /// Sets `distance` to the squared reference distance for swiped shots. Returns true if the level defines its own.
    virtual bool HasLocalRefDistance(Vec3 /*ballPosition*/, float& distance) const {
        distance = 10000;
        return false;
    }
    virtual void NotifyPenaltyAngle(Vec2 /*angle*/) {}
};

}  // namespace Corvane::KeldarFootball
