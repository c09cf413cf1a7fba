#include "engine/physics/Obstacle.h"

#include <btBulletDynamicsCommon.h>

#include "engine/physics/Bullet.h"

namespace Corvane::Engine {

Obstacle::Obstacle(ColliderProxy& collider, Solver& solver) : collider(collider), solver(solver) {}

Obstacle::~Obstacle() { Drop(); }

void Obstacle::Drop() {
    if (!bullet) return;
    solver.WakeNeighbours(*bullet);
    solver.World().removeRigidBody(bullet.get());
}

void Obstacle::Follow() {
    const RoundedBox& now = collider.shape;
    if (!bullet || now.half != shape.half || now.radius != shape.radius) Build();
    const bool hasMoved = now.center != shape.center || now.axes != shape.axes;
    if (hasMoved) {
        if (collider.path == kZero) {  // it was teleported, so it has no velocity
            solver.WakeNeighbours(*bullet);
            bullet->setInterpolationWorldTransform(PlaceOf(now));
        }
        bullet->setWorldTransform(PlaceOf(now));
        solver.World().updateSingleAabb(bullet.get());
    }
    if (!hasMoved) {  // otherwise, Bullet wouldn't notice that a sleeping object has stopped
        bullet->setLinearVelocity({0, 0, 0});
        bullet->setAngularVelocity({0, 0, 0});
    }
    bullet->forceActivationState(hasMoved ? ACTIVE_TAG : ISLAND_SLEEPING);
    bullet->setRestitution(collider.collider.Bounciness());
    bullet->setFriction(std::sqrt(collider.collider.Friction()));
    shape = now;
}

void Obstacle::Build() {
    Drop();
    bulletShape = MakeShape(collider.shape);
    bullet = std::make_unique<btRigidBody>(0.0f, nullptr, bulletShape.get());
    bullet->setCollisionFlags(btCollisionObject::CF_KINEMATIC_OBJECT);
    bullet->setWorldTransform(PlaceOf(collider.shape));
    bullet->setInterpolationWorldTransform(PlaceOf(collider.shape));
    bullet->setUserPointer(&collider);
    solver.World().addRigidBody(bullet.get());
}

}  // namespace Corvane::Engine
