#include "game/legacy/pitch/PhysicsBallMovement.h"

#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/PitchLayers.h"

namespace Corvane::KeldarFootball::Ball::v1 {

namespace {
const ComponentRegistration<PhysicsBallMovement> kPhysicsBallMovement;
}

void PhysicsBallMovement::Describe(Type<PhysicsBallMovement>& type) { type.Base<BallMovement>(); }

void PhysicsBallMovement::OnCreate() {
    initialGravity = GetWorld().GetService<Physics>().Gravity();
    body = GetObject().Get<Body>();
    BallMovement::OnCreate();
}

void PhysicsBallMovement::OnDestroy() { GetWorld().GetService<Physics>().SetGravity(initialGravity); }

// ---- Holding and releasing ----

void PhysicsBallMovement::MakeKinematic() {
    UpdateKinematicChange();
    body->SetKind(BodyKind::Kinematic);
    velocity = kZero;
}

void PhysicsBallMovement::MakeDynamic() {
    UpdateKinematicChange();
    body->SetKind(BodyKind::Dynamic);
    body->SetVelocity(kZero);
    body->Wake();
}

void PhysicsBallMovement::Stop() {
    BallMovement::Stop();
    if (body->Kind() != BodyKind::Kinematic) MakeKinematic();
}

void PhysicsBallMovement::ChangeParent(Object* parent) {
    BallMovement::ChangeParent(parent);
    if (!parent) return MakeDynamic();
    MakeKinematic();
    GetObject().SetLocalPosition(kZero);
}

/// The ball's position, extrapolated from the last physics step but never below the ground.
Vec3 PhysicsBallMovement::InterpolatedPosition() const {
    const Vec3 position = GetObject().Position();
    if (!isMoving) return position;
    const Clock& clock = GetWorld().clock;
    const Vec3 drawn = position + velocity * float(clock.Time() - clock.FixedTime());
    return {drawn.x, std::max(drawn.y, std::min(position.y, DefaultY())), drawn.z};
}

// ---- Flight ----

void PhysicsBallMovement::DoShot() {
    const Vec3 launch = velocity;
    if (body->Kind() != BodyKind::Dynamic) MakeDynamic();
    GetWorld().GetService<Physics>().SetGravity(initialGravity * body->Mass());
    body->AddImpulse(launch * body->Mass());
}

void PhysicsBallMovement::FixedUpdate() {
    constexpr float kMinHeight = -1;
    if (!isMoving) {
        inactiveTimer += kickPhysics.ball.timeStep;
        return;
    }
    velocity = body->Velocity();
    if (body->IsAsleep()) {
        if (IsOnGround()) ComeToRest();
    } else if (GetObject().Position().y < kMinHeight) {
        ComeToRest();
        const Vec3 below = GetObject().Position();
        PlaceAt({below.x, DefaultY(), below.z});
    }
}

void PhysicsBallMovement::ComeToRest() {
    Stop();
    BallStopped.Raise();
}

/// Whether the ball is on the ground. False if it rests on a footballer or a net.
bool PhysicsBallMovement::IsOnGround() const {
    constexpr float kReach = 0.5f;
    static const uint32_t ground = Layers::Mask({PitchLayers::Ground});
    Hit hit;
    return GetWorld().GetService<Physics>().Raycast({GetObject().Position(), -kUp}, kReach, ground, hit);
}

void PhysicsBallMovement::OnCollisionEnter(const Contact& contact) {
    Object& other = contact.otherCollider.GetObject();
    if (other.Layer() == Layers::IndexOf(PitchLayers::Ground)) return ball->OnGroundHit();
    ball->CollisionEnter(other, contact.point, contact.normal * contact.impulse);
}

}  // namespace Corvane::KeldarFootball::Ball::v1
