#pragma once

#include "engine/physics/Physics.h"
#include "game/pitch/ball/BallMovement.h"

namespace Corvane::KeldarFootball::Ball::v1 {

/// The flight of the ball as the physics engine sees it: a kick is a push, the rest is a rigid body's business. Its
/// object has a Body and a solid sphere.
class PhysicsBallMovement : public BallMovement, public ContactListener {
public:
    static void Describe(Type<PhysicsBallMovement>& type);

    Vec3 DrawnPosition() const override;
    void Stop() override;
    void ChangeParent(Object* parent) override;

    void OnCreate() override;
    void OnDestroy() override;
    void FixedStep() override;
    void OnCollisionEnter(const Contact& contact) override;

protected:
    void DoShot() override;

private:
    void Hold();
    void LetGo();
    void ComeToRest();
    bool LiesOnGround() const;

    Ref<Body> body;
    Vec3 baseGravity{0};  // before any kick
};

}  // namespace Corvane::KeldarFootball::Ball::v1
