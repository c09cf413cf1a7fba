#pragma once

#include "engine/animation/Curve.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

class BallOwner;
class SoccerPlayer;

/// Callbacks through which PlayerMovement controls a footballer's animation. Implemented by his controller.
class IMovementParent {
public:
    virtual ~IMovementParent() = default;
    virtual float SpeedMod() const = 0;
    /// Sets how much the footballer moves forwards and sideways, relative to the direction that he faces.
    virtual void SetMovementAxis(float forward, float sideways) = 0;
    /// Sets the playback speed of the running animation, where 1 is normal.
    virtual void SetAnimationSpeed(float speed) = 0;
};

/// Moves a legacy field player (version 1). His running animations have no root motion, so this class calculates his
/// speed and direction.
class PlayerMovement : public Component {
public:
    static void Describe(Type<PlayerMovement>& type);
    using Callback = std::function<void()>;

    float movementSpeed = 18.2f;  ///< running speed in units per second
    float acceleration = 2.5f;    ///< progress through `speedCurve` per second
    Curve speedCurve = Curve::Linear({{0, 0.2f}, {1, 1}});
    float turnSpeed = 7, turnSpeedWBallMult = 0.5f;
    float speedTurnRatio = 4;          ///< turn speed factor while standing
    float turningSpeedLerpMax = 0.5f;  ///< fraction of the speed that remains in a full turn
    float sprintSpeedMod = 1.3f, strafingSpeedMod = 0.5f;

    void Init(IMovementParent& newParent) { parent = &newParent; }

    /// Makes the footballer run up to 50 units in the direction opposite to `direction` and then calls `onFinished`. If
    /// `lookTarget` is set, he keeps facing it.
    void MoveByDirection(Vec3 direction, const BallOwner* lookTarget, Callback onFinished);
    /// Makes the footballer run to `target`, and then calls `onReached`. If `lookTarget` is set, he keeps facing it.
    void MoveTo(Vec3 target, const BallOwner* lookTarget, Callback onReached);
    /// Starts a movement as if the footballer were already running. `progress` is how far he has accelerated, from 0
    /// (standing) to 1 (full speed), and `speedMod` scales his speed.
    void PresetMovement(float progress, float speedMod);
    void Sprint(bool on) { isSprinting = on; }
    void Pause();
    /// Resumes a paused movement. Returns false if the footballer wasn't moving before the pause.
    bool Resume();
    void Stop();

    bool IsMoving() const { return isMoving; }
    float Speed() const { return isMoving ? speed : 0; }
    float MaxSpeed() const;

    void OnCreate() override;
    void Update() override;

private:
    Vec3 Turn(Vec3 desiredDirection);
    Vec3 Strafe(Vec3 direction);
    Vec3 ClampToField(Vec3 position) const;
    bool DetectArrival(float distance);
    void FinishMovement();

    IMovementParent* parent = nullptr;
    Ref<SoccerPlayer> player;
    Ref<const BallOwner> moveFocus;
    Callback movementCallback;
    Vec3 moveTarget{0};
    bool isMoving = false, wasMoving = false, isSprinting = false;
    float speed = 0, speedMod = 1;
    float progress = 0;  // completed fraction of the acceleration, 0 to 1
    float lastDistance = 0;
    bool hasApproachedTarget = false;
};

}  // namespace Corvane::KeldarFootball
