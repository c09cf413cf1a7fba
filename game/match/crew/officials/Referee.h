#pragma once

#include "engine/animation/Animator.h"
#include "game/match/crew/DisplayTimer.h"

namespace Corvane::KeldarFootball {

/// The signals that an official can give. ThrowInR and ThrowInL point the flag to the right or left, and Offside raises
/// it. Card and Hint aren't used in matches.
enum class RefereeSignalType { Whistle, Card, ThrowInR, ThrowInL, Hint, Offside };

/// Base class for match officials. An official stays near the ball or a footballer, and signals decisions. Like a
/// footballer, he is moved by the root motion of his animations.
class Referee : public Component, public RootMotionHandler {
public:
    static void Describe(Type<Referee>& type);

    /// Places the official where he waits before the match. If `isStadiumRotated` is true, he waits on the opposite
    /// side of the pitch.
    void PlaceAtPreMatchPosition(bool isStadiumRotated);
    /// Sends the official to his position for the kick-off.
    void Vybeh();
    /// Places the official for a restart. Call this after the footballers have been placed.
    virtual void ForceUpdatePosition(GameState state);
    virtual void PlaySignalAnimation(RefereeSignalType type, bool useLongWhistle = false);
    float DistanceToDestination() const { return glm::length(Flat(destination - Position())); }

    // ---- Animation events ----

    void PlayWhistle();
    void EndSignal();

    void OnStart() override;
    void Update() override;
    void ApplyRootMotion(Animator& sourceAnimator) override;

protected:
    /// The distances to the destination at which an official changes his pace. He stops within `stopDistance`, starts
    /// to run beyond `runDistance`, and sprints beyond `sprintDistance`.
    struct FollowDistances {
        static void Describe(Type<FollowDistances>& type);
        float stopDistance = 20, runDistance = 25, sprintDistance = 30;
    };

    virtual std::string_view RoleName() const = 0;
    virtual std::optional<Vec3> PositionToWatch() const = 0;
    /// Where the official should stand to watch `watchedPosition`.
    virtual Vec3 StandingPositionFor(Vec3 watchedPosition) const { return watchedPosition; }
    /// The official's fixed position for a restart, or nullopt if he should stand near `watchedPosition` instead.
    virtual std::optional<Vec3> RestartPosition(GameState state, Vec3 watchedPosition) const;
    /// Clamps a position to the area in which the official may move.
    virtual Vec3 ClampPosition(Vec3 position) const { return position; }
    /// Decides whether the official stands, runs or sprints. `distance` is the distance to his destination.
    virtual void UpdateMovement(float distance) { UpdatePace(distance, followDistances); }
    void UpdatePace(float distance, const FollowDistances& distances);

    Vec3 Position() const { return GetObject().Position(); }
    void Stop() { isMoving = isSprinting = isRunningBackwards = false; }
    void FaceDirection(Vec3 direction);

    FollowDistances followDistances;
    Vec3 destination{0};
    bool isMoving = false, isSprinting = false, isRunningBackwards = false;
    bool isBeforeMatch = false;

private:
    void FollowPlay();
    void StopImmediately();
    void Accelerate();
    void UpdateAnimatorParameters();
    bool IsStartingToRun() const;

    Vec3 waitingPlace{0}, kickoffPlace{0};
    Ref<Animator> animator;
    DisplayTimer signalTimer{"signal"};
    RefereeSignalType signalType = RefereeSignalType::Whistle;
    bool isLongWhistle = false;
    float speed = 0, speedVelocity = 0;
    float targetHeading = 0;  ///< in degrees
};

}  // namespace Corvane::KeldarFootball
