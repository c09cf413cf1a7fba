#pragma once

#include "game/pitch/flight/TrajectorySampleData.h"

namespace Corvane::KeldarFootball {

class BallController;

/// A kick, as reported to the goals.
struct BallKick {
    Vec3 startPosition{0}, velocity{0};
    float shotPower = 0;  ///< 0 to 1
    KickType kickType = KickType::Pass;
    bool isBeforeShot = false;  ///< true if the shooter is still winding up
    float beforeShotTime = 0;   ///< seconds until the kick; 0 if unknown
};

/// Converts kicks into launch velocities, and predicts where the ball will land. Derived classes simulate the flight.
/// Kick power ranges from 0 to 1. Kick angles are a yaw (0 is +x) and an elevation, in degrees.
class BallMovement : public Component {
public:
    static void Describe(Type<BallMovement>& type);

    static Event<const BallKick&> BallTrajectory;
    static Event<> BallStopped;

    KickPhysics kickPhysics;  ///< level scripts may change them temporarily

    // ---- Kicks. Footballers call the functions of BallController instead ----

    void PassTo(Vec3 target, float passPower, bool isGk);
    void ThrowTo(Vec3 target);
    /// Lets the ball fall after a footballer has released it.
    void Drop() { Kick({}); }
    void ShootTo(Vec3 target, float shotPower, float elevationFactor);
    void SwipeShootByDir(Vec3 target, float shotPower, float swipeTime, bool isGk);
    void SwipePenaltyShootByDir(Vec3 target, float shotPower, float swipeTime);
    void ShootByAngle(float elevation, float shotPower, Vec3 direction);
    /// Takes a corner kick or a penalty. The ball is as fast as a shot, but falls as slowly as a pass.
    void ShootByAngle(Vec2 angle, float shotPower);
    void PassByAngle(Vec2 angle, float shotPower, KickType type);
    // Notifies the goals of an upcoming kick, without kicking the ball. `prepareTime` is the time until the kick, in
    // seconds.
    void PrepareShootByAngle(Vec3 target, float shotPower, float prepareTime);
    void PreparePenaltyShootByAngle(Vec2 angle, float shotPower);

    // ---- Current movement ----

    bool IsMoving() const { return isMoving; }
    bool IsShot() const { return isShot; }
    bool InAir() const;
    /// Whether the ball is at least 3 units high, or will still reach that height.
    bool IsHighBall() const;
    /// Whether the ball has been at rest, or held by the same footballer, for more than two seconds.
    bool IsInactive() const { return !isMoving && inactiveTimer > 2; }
    void ResetInactivity() { inactiveTimer = 0; }
    Vec3 Velocity() const { return velocity; }
    /// The speed of the ball after a goalkeeper punches it.
    float SpeedAfterPunch() const;
    /// The horizontal part of the ball's normalised direction. Its length is less than 1 while the ball rises or falls.
    Vec3 Forward() const { return forward; }
    float Radius() const { return radius; }
    void SetRadius(float value) { radius = value; }
    float DefaultY() const { return Core::BallZeroY; }
    /// Whether a footballer can receive the ball now.
    virtual bool CanBeFocused() const { return !isApproachingTarget; }

    // ---- Target ----

    Vec3 Target() const { return moveTarget; }
    /// Where a receiver should wait for the ball: slightly in front of the target for a high ball, otherwise at the
    /// target.
    Vec3 ReceivingPosition() const;
    bool WaitingForTargetReach() const { return isApproachingTarget; }
    /// Predicts again where the ball will land.
    void UpdateTargetPosition();
    /// Where a corner kick in a training level would land. See ShootByAngle.
    Vec3 CornerLandingPoint(float elevation, float shotPower, Vec3 direction) const;
    /// Called after a deflection. Recalculates where the ball will land, and notifies the goals.
    void OnDeflected();
    /// Notifies the goals of the ball's current course, as if it had just been kicked.
    void NotifyGoals() const;
    /// The time in seconds until the ball reaches `target` or stops before it, or -1 if the ball is moving away from
    /// `target`.
    float TimeToReach(Vec3 target) const;
    float TimeToReach() const { return TimeToReach(moveTarget); }
    /// The first point on the ball's path that a runner can reach at least `secondsBefore` seconds before the ball, or
    /// the end of the path if there is none.
    Vec3 InterceptionPoint(Vec3 runner, float runnerSpeed, float secondsBefore) const;

    // ---- Precalculated passes ----

    TrajectorySampleData& TrajectoryData();
    const BallPhysicsProperties& DefaultPhysicsProperties() const { return kickPhysics.ball; }
    /// Selects a precalculated trajectory for the next pass or throw. Cleared when the ball is stopped or taken.
    void SetupTrajectory(const TrajectorySample* sample) { currentTrajectory = sample; }
    const TrajectorySample* CurrentTrajectory() const { return currentTrajectory; }

    // ---- Overrides for training levels ----

    void SetRefGoalHeights(float min, float max);
    void SetMinShotAngles(float lower, float upper);
    void SetShootTargetRefDistances(float min, float max);
    void SetForceDecBySwipeTime(float factor) { kickPhysics.forceDecBySwipeTime = factor; }
    void ResetForceDecBySwipeTime() { kickPhysics.forceDecBySwipeTime = defaultKickPhysics.forceDecBySwipeTime; }
    void SetShotAnglePowerMod(float factor) { kickPhysics.swipePowerMult = factor; }
    void ResetShotAnglePowerMod() { kickPhysics.swipePowerMult = 1; }

    // ---- Called by BallController ----

    void Init(BallController& owner);
    virtual void Stop();
    /// The ball's position, interpolated between two physics steps.
    virtual Vec3 InterpolatedPosition() const { return GetObject().Position(); }
    virtual void PlaceAt(Vec3 position) { GetObject().SetPosition(position); }
    virtual void ChangeParent(Object* parent);
    /// Whether trigger volumes may detect the ball. False in the frame in which it was stopped, taken or released.
    bool CanEnterTrigger() const;
    /// Whether the ball may collide with objects. False in the frame in which it was stopped, taken or released, and in
    /// the two frames after that.
    bool CanEnterCollision() const;

    void OnCreate() override;
    void OnStart() override;
    void Update() override;

protected:
    /// Starts the flight. Called after `velocity` and the kick type have been set.
    virtual void DoShot() = 0;
    void UpdateForwardDirection();
    void UpdateKinematicChange();

    Ref<BallController> ball;
    float radius = 0.5f;
    float inAirThreshold = 1;
    Vec3 velocity{0}, forward{0};
    KickType kickType = KickType::Pass;  ///< shots fall faster
    bool isMoving = false;
    bool isApproachingTarget = false;
    float inactiveTimer = 0;
    const TrajectorySample* currentTrajectory = nullptr;

private:
    struct Launch {
        Vec3 velocity{0};
        float power = 0;
        bool isShot = false;
        KickType kickType = KickType::Pass;
        std::optional<Vec3> target = {};  ///< if empty, the point where the ball will come down
    };
    void Kick(const Launch& launch);
    void NotifyGoals(float power) const;
    Vec3 LaunchVelocity(Vec3 direction, KickType type) const;
    Vec3 LandingPoint(Vec3 launchVelocity, KickType type) const;
    Vec3 ClampToGround(Vec3 position) const;
    Routine PrepareTrajectories();
    Vec3 LaunchPosition() const { return ClampToGround(GetObject().Position()); }

    KickPhysics defaultKickPhysics;
    std::unique_ptr<TrajectorySampleData> trajectoryData;
    Vec3 moveTarget{0};
    float lastTargetDistance = 0;
    bool isShot = false;
    int64_t lastKinematicChangeFrame = -10;
};

}  // namespace Corvane::KeldarFootball
