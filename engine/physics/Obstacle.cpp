#include "engine/physics/Obstacle.h"

#include <btBulletDynamicsCommon.h>

#include "engine/physics/Bullet.h"

namespace Corvane::Engine {

Obstacle::Obstacle(ColliderProxy& collider, Solver& solver) : collider(collider), solver(solver) {}

Obstacle::~Obstacle() { RemoveFromWorld(); }

void Obstacle::RemoveFromWorld() {
    if (!bulletBody) return;
    solver.WakeNeighbours(*bulletBody);
    solver.BulletWorld().removeRigidBody(bulletBody.get());
}

void Obstacle::Sync() {
    const RoundedBox& now = collider.shape;
    if (!bulletBody || now.halfExtents != shape.halfExtents || now.radius != shape.radius) Build();
    const bool hasMoved = now.center != shape.center || now.axes != shape.axes;
    if (hasMoved) {
        if (collider.path == kZero) {  // the collider was teleported, so it has no velocity
            solver.WakeNeighbours(*bulletBody);
            bulletBody->setInterpolationWorldTransform(ToBulletTransform(now));
        }
        bulletBody->setWorldTransform(ToBulletTransform(now));
        solver.BulletWorld().updateSingleAabb(bulletBody.get());
    }
    if (!hasMoved) {  // reset explicitly, because Bullet doesn't update the velocity of sleeping bodies
        bulletBody->setLinearVelocity({0, 0, 0});
        bulletBody->setAngularVelocity({0, 0, 0});
    }
    bulletBody->forceActivationState(hasMoved ? ACTIVE_TAG : ISLAND_SLEEPING);
    bulletBody->setRestitution(collider.collider.Bounciness());
    bulletBody->setFriction(std::sqrt(collider.collider.Friction()));
    shape = now;
}

void Obstacle::Build() {
    RemoveFromWorld();
    bulletShape = MakeBulletShape(collider.shape);
    bulletBody = std::make_unique<btRigidBody>(0.0f, nullptr, bulletShape.get());
    bulletBody->setCollisionFlags(btCollisionObject::CF_KINEMATIC_OBJECT);
    bulletBody->setWorldTransform(ToBulletTransform(collider.shape));
    bulletBody->setInterpolationWorldTransform(ToBulletTransform(collider.shape));
    bulletBody->setUserPointer(&collider);
    solver.BulletWorld().addRigidBody(bulletBody.get());
}

}  // namespace Corvane::Engine
