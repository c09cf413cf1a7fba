#pragma once

#include "engine/physics/Physics.h"
#include "game/pitch/ball/BallMovement.h"

namespace Corvane::KeldarFootball {
class BallOwner;
}

namespace Corvane::KeldarFootball::Ball::v2 {

/// Simulates the ball in fixed steps: its flight, bounces and rolling, and its collisions with footballers, dummies and
/// goals.
class PhysicsBallMovement : public BallMovement {
public:
    static void Describe(Type<PhysicsBallMovement>& type);

    bool CanBeFocused() const override { return BallMovement::CanBeFocused() && !isFlying; }
    Vec3 InterpolatedPosition() const override;
    void Stop() override;
    void PlaceAt(Vec3 position) override;
    void ChangeParent(Object* parent) override;

    void OnCreate() override;
    void FixedUpdate() override;

protected:
    void DoShot() override;

private:
    /// The net's reaction to a shot: it stretches, then pushes the ball back to where it hit the net.
    struct NetSpring {
        enum class Phase { None, Stretching, Rebounding };
        Phase phase = Phase::None;
        float timer = 0;
        float stretchRate = 0, reboundRate = 0;  // the inverse of each phase's duration in seconds
        Vec3 startVelocity{0}, endVelocity{0};
        Vec3 contactPoint{0}, maxStretchPoint{0};
    };
    /// The ball's last positions, oldest first. Used to detect collisions if the ball is already inside a goalkeeper.
    struct PositionHistory {
        std::array<Vec3, 5> points;
        int count = 0;
        void Add(Vec3 point, float minDistance);
    };

    void Integrate(float seconds);
    void BounceOffGround();
    void CheckBouncing(bool isJustKicked);
    bool HasNothingBelow() const;
    std::optional<Hit> CheckCollisions() const;
    std::optional<Hit> Sweep(Vec3 from, bool& startsInsideGoalkeeper) const;
    bool IsContactThisStep(const Hit& hit) const;
    /// Makes the ball react to a collision. Returns false if the ball continues unaffected.
    bool ApplyCollision(const Hit& hit);
    bool CollideWithPlayer(const Hit& hit, BallOwner& player);
    bool BounceOffPlayer(const Hit& hit, BallOwner& player);
    bool CollideWithGoalkeeper(const Hit& hit, float restitution);
    bool Bounce(const Hit& hit, float restitution);
    bool TrySlideAlong(const Hit& hit);
    void MoveToContact(const Hit& hit);
    void StartNetSpring(const Hit& hit);
    void StepNetSpring(float seconds);
    void MoveBody();

    Vec3 lastPosition{0}, newPosition{0};  // before and after this step
    float gravity = 0;
    bool isFlying = false;
    bool isSliding = false;  // the ball is on the ground, but too fast to roll
    bool inAir = false;      // there is nothing directly below the ball
    NetSpring netSpring;
    PositionHistory recentPositions;
};

}  // namespace Corvane::KeldarFootball::Ball::v2
