#pragma once

#include "engine/physics/BulletSimulation.h"

class btCollisionShape;
class btRigidBody;

namespace Corvane::Engine {

/// A static or kinematic collider in Bullet.
class KinematicCollider {
public:
    KinematicCollider(ColliderProxy& proxy, BulletSimulation& simulation);
    ~KinematicCollider();
    void Sync();

private:
    void Rebuild();
    void RemoveFromWorld();

    ColliderProxy& proxy;
    BulletSimulation& simulation;
    RoundedBox syncedShape;
    std::unique_ptr<btCollisionShape> bulletShape;
    std::unique_ptr<btRigidBody> bulletBody;
};

}  // namespace Corvane::Engine
