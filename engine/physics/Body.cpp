#include "engine/physics/Body.h"

#include <btBulletDynamicsCommon.h>

#include "engine/physics/Broadphase.h"
#include "engine/physics/Bullet.h"
#include "engine/physics/RigidBody.h"

namespace Corvane::Engine {

namespace {
const ComponentRegistration<Body> kBody;
}

Body::Body() = default;
Body::~Body() = default;

void Body::Describe(Type<Body>& type) {
    type.Field("kind", &Body::Kind, &Body::SetKind);
    type.Field("mass", &Body::Mass, &Body::SetMass);
    type.Field("drag", &Body::Drag, &Body::SetDrag);
    type.Field("angularDrag", &Body::AngularDrag, &Body::SetAngularDrag);
    type.Field("usesGravity", &Body::IsGravityEnabled, &Body::SetGravityEnabled);
    type.Fields<&Body::movementAxes, &Body::rotationAxes>();
}

// ---- Lifecycle ----

void Body::OnCreate() { GetPhysics().broadphase->InvalidateColliderBodies(); }
void Body::OnDestroy() { GetPhysics().broadphase->InvalidateColliderBodies(); }

void Body::OnEnable() {
    if (kind == BodyKind::Dynamic) rigidBody = std::make_unique<RigidBody>(*this);
}

void Body::OnDisable() {
    rigidBody.reset();
    pendingMove.reset();
    velocity = angularVelocity = kZero;
    std::erase(GetPhysics().movingKinematicBodies, this);
}

void Body::SetKind(BodyKind value) {
    if (std::exchange(kind, value) == value || !IsActive()) return;
    pendingMove.reset();
    std::erase(GetPhysics().movingKinematicBodies, this);  // otherwise, the next physics step would reset the velocity
    if (rigidBody) velocity = angularVelocity = kZero;
    rigidBody = kind == BodyKind::Dynamic ? std::make_unique<RigidBody>(*this) : nullptr;
}

void Body::ApplySettings() {
    if (rigidBody) rigidBody->ApplySettings();
}

void Body::SetFreeAxes(Vec3 movement, Vec3 rotation) {
    movementAxes = movement;
    rotationAxes = rotation;
    ApplySettings();
}

// ---- Velocity and impulses ----

Vec3 Body::Velocity() const {
    return rigidBody ? FromBullet(rigidBody->GetSyncedBulletBody().getLinearVelocity()) : velocity;
}
Vec3 Body::AngularVelocity() const {
    return rigidBody ? FromBullet(rigidBody->GetSyncedBulletBody().getAngularVelocity()) : angularVelocity;
}

void Body::SetVelocity(Vec3 value) {
    if (!rigidBody) return void(velocity = value);
    if (value != kZero) Wake();
    rigidBody->GetSyncedBulletBody().setLinearVelocity(ToBullet(value * movementAxes));
}

void Body::SetAngularVelocity(Vec3 value) {
    if (!rigidBody) return void(angularVelocity = value);
    if (value != kZero) Wake();
    rigidBody->GetSyncedBulletBody().setAngularVelocity(ToBullet(value * rotationAxes));
}

void Body::AddImpulse(Vec3 impulse) {
    if (!rigidBody) return;
    Wake();
    rigidBody->GetSyncedBulletBody().applyCentralImpulse(ToBullet(impulse));
}

void Body::AddImpulse(Vec3 impulse, Vec3 worldPoint) {
    if (!rigidBody) return;
    Wake();
    btRigidBody& body = rigidBody->GetSyncedBulletBody();
    body.applyCentralImpulse(ToBullet(impulse));
    // Apply the torque even if the body can't move along the impulse, so that a gate can swing on its hinges.
    const btVector3 arm = ToBullet(worldPoint) - body.getCenterOfMassPosition();
    body.applyTorqueImpulse(arm.cross(ToBullet(impulse)));
}

void Body::AddExplosionImpulse(float impulse, Vec3 origin, float radius, float upwardBias) {
    if (!rigidBody) return;
    const Vec3 center = FromBullet(rigidBody->GetSyncedBulletBody().getCenterOfMassPosition());
    const Vec3 closest = rigidBody->ClosestPoint(origin);
    const float strength = 1 - glm::distance(origin, closest) / radius;
    if (strength > 0) AddImpulse(Normalized(center - origin + kUp * upwardBias) * impulse * strength, closest);
}

bool Body::IsAsleep() const { return rigidBody ? !rigidBody->GetSyncedBulletBody().isActive() : velocity == kZero; }

void Body::Wake() {
    if (rigidBody) rigidBody->GetSyncedBulletBody().activate(true);
}

// ---- Kinematic movement ----

void Body::MoveTo(Vec3 position) {
    if (!IsActive()) return;
    pendingMove = {position, GetObject().LocalPosition()};
    auto& moving = GetPhysics().movingKinematicBodies;
    if (std::ranges::find(moving, this) == moving.end()) moving.push_back(this);
}

bool Body::ApplyMove(uint32_t stepNumber, float seconds) {
    velocity = kZero;
    const auto requested = std::exchange(pendingMove, std::nullopt);
    Object& object = GetObject();
    // Cancel the move if other code has moved the object since MoveTo was called.
    if (!requested || object.LocalPosition() != requested->startPosition) return false;
    velocity = (requested->targetPosition - object.Position()) / seconds;
    object.SetPosition(requested->targetPosition);
    lastMoveStep = stepNumber;
    return true;
}

}  // namespace Corvane::Engine
