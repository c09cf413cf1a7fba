#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

class BallOwner;

/// The predicted flight of a shot, reported by a goal (Branka) to its goalkeeper.
struct ShotPrediction {
    Vec3 point{0};          ///< where the goalkeeper can meet the ball; the end of its path if it doesn't reach him
    float timeToGoal = 0;   ///< seconds until the ball reaches the goal line, or stops before it
    float shotPower = 0;    ///< 0 to 1
    bool isGoal = false;    ///< the ball crosses the line inside the goal
    bool cezBranu = false;  ///< the ball reaches the goal line, whether inside or outside the goal
    bool canMiss = true;
    bool isPrepare = false;  ///< the shooter is still winding up
};

/// The interface through which goals, the ball and the player's buttons control a goalkeeper.
class IBrankarController {
public:
    virtual ~IBrankarController() = default;

    /// Whether the goalkeeper is disabled, so that he neither guards his goal nor reacts to shots.
    virtual bool CompleteBlock() const = 0;
    virtual void SetCompleteBlock(bool isBlocked) = 0;
    /// Sets whether the ball collides with the goalkeeper while he stands or runs.
    virtual void ToggleDefaultCollider(bool /*isEnabled*/) {}
    /// Whether the goalkeeper positions himself when an attacker approaches. If not, SoccerPlayer positions him.
    virtual bool IsSelfPositioning() const { return false; }
    virtual void AddTarget() = 0;     ///< called when the ball comes near the goal
    virtual void RemoveTarget() = 0;  ///< called when the ball moves away again
    virtual void SetFocusPoint(const ShotPrediction& shot) = 0;
    virtual void SetFocusPointRaw(const ShotPrediction& shot) = 0;
    virtual bool HasFocusPoint() const = 0;
    virtual void BallOwnerChanged(BallOwner* owner) = 0;
    virtual Vec3 FocusPointRaw() const = 0;
    virtual void GrabBall(float /*height*/) {}
    virtual void KickinFromGround() = 0;
    virtual void JumpLeft() = 0;
    virtual void JumpRight() = 0;
    virtual bool CanCatch() const = 0;

    /// Whether the goalkeeper is making a save that will deflect the ball. False once the ball has hit him.
    virtual bool CanPunch() const { return false; }
    virtual void SetCanPunch(bool) {}
    virtual Vec3 PunchVector() const { return kZero; }  ///< in world space
    /// Whether the goalkeeper is watching a kick by his own team, which he doesn't need to save.
    virtual bool FocusPointOwnTeam() const { return false; }
};

}  // namespace Corvane::KeldarFootball
