#pragma once

#include "engine/physics/Physics.h"
#include "game/pitch/ball/BallMovement.h"

namespace Corvane::KeldarFootball {

class BallController;
class BallOwner;
class IBrankarController;
class ZadnaSiet;

/// A goal. Predicts the flight of each kick towards it, and notifies its goalkeeper.
///
/// The up axis of its object points towards the pitch. Its box collider covers the goalmouth, from the grass to the
/// crossbar, and is as thick as the posts. A reference goal stands on a touchline and only provides geometry for
/// aiming.
class Branka : public Component {
public:
    static void Describe(Type<Branka>& type);

    FieldSide fieldSide = FieldSide::Left;
    bool isReferenceGoal = false;

    // ---- The goalkeeper ----

    BallOwner* Brankar() const { return mojBrankar; }
    void SetBrankar(BallOwner* keeper);
    Vec3 BrankarSpot() const;
    /// The direction (yaw) that the goalkeeper faces at his base position, 0 to 360 degrees.
    float BrankarAngle() const;
    float StrafeDiameter() const { return strafeDiameter; }
    /// The distance within which the goalkeeper reacts to the ball, or -1 if none is defined for this goal.
    float GetGkReactionRange() const { return gkReactionRange; }
    /// Sets whether the goalkeeper is notified when the ball changes owner, and when it enters or leaves the penalty
    /// area.
    void SetPenaltyNotify(bool enabled) { penaltyNotify = enabled; }

    // ---- Geometry ----

    float Width() const { return goalMouthBounds.Size().z; }
    float Height() const { return goalMouthBounds.Size().y; }
    /// The direction from the goal towards the pitch.
    Vec3 Forward() const { return GetObject().Up(); }
    Vec3 Right() const { return glm::cross(kUp, Forward()); }
    /// Whether a point is behind the goal line. If `includePosts` is true, the line is at the front of the posts.
    bool IsGoalX(Vec3 position, bool includePosts = true) const;
    /// Whether a point is behind the goal line. If so, sets `clampedPosition` to the nearest point on the line,
    /// otherwise to `position`. If `includePosts` is true, the line is at the front of the posts.
    bool IsGoalX(Vec3 position, bool includePosts, Vec3& clampedPosition) const;
    /// The point where a path crosses the goal line, or nullopt. `addOffset` moves the line towards the pitch, and
    /// `includePosts` moves it to the front of the posts.
    std::optional<Vec3> IntersectX(Vec3 from, Vec3 to, float addOffset, bool includePosts) const;
    /// Whether a point on the goal line is between the posts and below the crossbar.
    bool IsGoal(Vec3 position) const;
    /// A corner of the goal frame: 0 and 1 at the bottom, 2 and 3 at the top.
    Vec3 GetCorner(int index) const;
    /// The point where a line on the ground crosses the goal line, or nullopt.
    std::optional<Vec3> LineIntersection(Vec3 point, Vec3 direction) const;

    // ---- Prediction ----

    struct Prediction {
        Vec3 hitPosition{0};  ///< where the goalkeeper should meet the ball
        float time = 0;       ///< seconds to the goal line, or to the end of the flight
        bool cezBranu = false;
        bool isGoal = false;  ///< the ball crosses the line between the posts and below the crossbar
    };
    Prediction PredictTrajectory(Vec3 position, Vec3 velocity, KickType kickType);
    /// Predicts the flight of a pass by interpolating between precalculated trajectories, instead of simulating it.
    Prediction PredictTrajectoryByData(Vec3 position, Vec3 velocity, float angle, float shotPower);
    /// The point of the last predicted flight that is closest to `position`, ignoring height. Returns nullptr if there
    /// is no prediction.
    const BallTrajectoryPoint* GetClosestTrajectoryPoint(Vec3 position) const;

    // ---- The ball ----

    void OnPenaltyAreaEnter();
    void OnPenaltyAreaExit();
    ZadnaSiet* BackNet() const { return zadnaSiet; }
    /// Notifies the goalkeeper whenever this ball changes owner.
    void SubscribeTo(BallController& ball);

    void OnCreate() override;
    void OnEnable() override;
    void OnStart() override;
    void OnDisable() override;

private:
    class FlightTracker;

    void SetCorners();
    void UpdateGkReactionRange();
    void OnBallOwnerChanged(BallOwner* owner);
    void OnBallTrajectory(const BallKick& kick);
    bool IsRelevant(const BallKick& kick) const;
    Routine PredictLater(BallKick kick);
    void Predict(const BallKick& kick);
    std::optional<Vec3> IntersectWithGoalkeeper(Vec3 start, Vec3 velocity) const;
    void AddTrajectoryPoint(const BallTrajectoryPoint& point);
    void ClearTrajectory();
    IBrankarController* KeeperController() const;
    IBrankarController* KeeperToNotify() const { return penaltyNotify ? KeeperController() : nullptr; }

    Ref<Object> brankarSpot, penaltyBoundary;
    Ref<ZadnaSiet> zadnaSiet;
    float strafeDiameter = 11;

    Ref<BallOwner> mojBrankar;
    bool penaltyNotify = true;
    float gkReactionRange = -1;

    Bounds goalMouthBounds;
    std::array<Vec3, 4> corners{};
    std::vector<BallTrajectoryPoint> trajectoryPoints;
    size_t oldestPointIndex = 0;
    Ref<RunningRoutine> pendingPrediction;  // delayed prediction for a shooter who is still winding up
};

/// A trigger volume that detects balls behind the goal line, beside or above the goal.
class BehindGoal : public Component {
public:
    static void Describe(Type<BehindGoal>& type);
    Branka* GetBranka() const { return branka; }

private:
    Ref<Branka> branka;
};

/// A trigger volume in front of a goal. Notifies the goalkeeper when the ball enters or leaves it.
class PenaltyArea : public Component, public ContactListener {
public:
    static void Describe(Type<PenaltyArea>& type);
    void OnTriggerEnter(const Contact& contact) override;
    void OnTriggerExit(const Contact& contact) override;

private:
    bool IsBall(const Contact& contact) const;
    Ref<Branka> branka;
};

}  // namespace Corvane::KeldarFootball
