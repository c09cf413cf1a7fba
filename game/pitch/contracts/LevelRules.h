#pragma once

#include "game/pitch/contracts/GameBase.h"

namespace Corvane::KeldarFootball {

/// The interface through which footballers, the ball and the controls access a training level. The default
/// implementations do nothing.
class LevelRules : public GameBase {
public:
    LevelRules() : GameBase(SceneKind::Level) { playSettings = kLevelPlaySettings; }

    /// The scene's level, or nullptr.
    static LevelRules* Instance() { return static_cast<LevelRules*>(GameBase::Instance(SceneKind::Level)); }

    bool canShoot = false;    ///< whether the player may shoot or take the set piece now
    bool waitForTap = false;  ///< the level waits for a tap to continue

    /// Whether footballers may take the ball. False between attempts, and once the outcome of the level is decided.
    virtual bool CanAcceptBall() const { return true; }
    virtual bool IsResultUIHidden() const { return true; }
    virtual bool IsHintBubbleHidden() const { return true; }  ///< the speech bubble that explains the level

    /// Called when the ball has entered a goal (`isGoal`), or has gone out over a goal line (`isBehindGoal`) or
    /// touchline (`isOut`).
    virtual void UpdateBallFlags(bool /*isGoal*/, bool /*isBehindGoal*/, bool /*isOut*/) {}
    virtual void CheckpointEnter(Object& /*checkpoint*/, Object& /*other*/) {}
    virtual void NextStage() {}

    /// Whether the level has its own targets instead of the stadium's goal. If so, sets `squaredDistance` to the
    /// squared distance from the ball to the furthest target.
    virtual bool HasLocalRefDistance(Vec3 /*ballPosition*/, float& squaredDistance) const {
        squaredDistance = 10000;
        return false;
    }
    virtual void NotifyPenaltyAngle(Vec2 /*angle*/) {}
};

}  // namespace Corvane::KeldarFootball
