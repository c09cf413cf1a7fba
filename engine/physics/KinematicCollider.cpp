#include "engine/physics/KinematicCollider.h"

#include <btBulletDynamicsCommon.h>

#include "engine/physics/Bullet.h"

namespace Corvane::Engine {

KinematicCollider::KinematicCollider(ColliderProxy& proxy, BulletSimulation& simulation)
    : proxy(proxy), simulation(simulation) {}

KinematicCollider::~KinematicCollider() { RemoveFromWorld(); }

void KinematicCollider::RemoveFromWorld() {
    if (!bulletBody) return;
    simulation.WakeTouchingBodies(*bulletBody);
    simulation.BulletWorld().removeRigidBody(bulletBody.get());
}

void KinematicCollider::Sync() {
    const RoundedBox& now = proxy.shape;
    if (!bulletBody || now.halfExtents != syncedShape.halfExtents || now.radius != syncedShape.radius) Rebuild();
    const bool hasMoved = now.center != syncedShape.center || now.axes != syncedShape.axes;
    if (hasMoved) {
        if (proxy.stepMovement == kZero) {  // the collider was teleported, so it has no velocity
            simulation.WakeTouchingBodies(*bulletBody);
            bulletBody->setInterpolationWorldTransform(ToBulletTransform(now));
        }
        bulletBody->setWorldTransform(ToBulletTransform(now));
        simulation.BulletWorld().updateSingleAabb(bulletBody.get());
    }
    if (!hasMoved) {  // reset explicitly, because Bullet doesn't update the velocity of sleeping bodies
        bulletBody->setLinearVelocity({0, 0, 0});
        bulletBody->setAngularVelocity({0, 0, 0});
    }
    bulletBody->forceActivationState(hasMoved ? ACTIVE_TAG : ISLAND_SLEEPING);
    bulletBody->setRestitution(proxy.collider.Bounciness());
    bulletBody->setFriction(std::sqrt(proxy.collider.Friction()));
    syncedShape = now;
}

void KinematicCollider::Rebuild() {
    RemoveFromWorld();
    bulletShape = MakeBulletShape(proxy.shape);
    bulletBody = std::make_unique<btRigidBody>(0.0f, nullptr, bulletShape.get());
    bulletBody->setCollisionFlags(btCollisionObject::CF_KINEMATIC_OBJECT);
    bulletBody->setWorldTransform(ToBulletTransform(proxy.shape));
    bulletBody->setInterpolationWorldTransform(ToBulletTransform(proxy.shape));
    bulletBody->setUserPointer(&proxy);
    simulation.BulletWorld().addRigidBody(bulletBody.get());
}

}  // namespace Corvane::Engine
