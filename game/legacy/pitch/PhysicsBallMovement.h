#pragma once

#include "engine/physics/Physics.h"
#include "game/pitch/ball/BallMovement.h"

namespace Corvane::KeldarFootball::Ball::v1 {

/// Simulates the ball as a rigid body, and kicks it with an impulse. The object needs a Body and a solid sphere
/// collider.
class PhysicsBallMovement : public BallMovement, public ContactListener {
public:
    static void Describe(Type<PhysicsBallMovement>& type);

    Vec3 InterpolatedPosition() const override;
    void Stop() override;
    void ChangeParent(Object* parent) override;

    void OnCreate() override;
    void OnDestroy() override;
    void FixedUpdate() override;
    void OnCollisionEnter(const Contact& contact) override;

protected:
    void DoShot() override;

private:
    void MakeKinematic();
    void MakeDynamic();
    void ComeToRest();
    bool IsOnGround() const;

    Ref<Body> body;
    Vec3 initialGravity{0};  // the gravity before the first kick
};

}  // namespace Corvane::KeldarFootball::Ball::v1
