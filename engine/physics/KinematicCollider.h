#pragma once

#include "engine/physics/Solver.h"

class btCollisionShape;
class btRigidBody;

namespace Corvane::Engine {

/// A static or kinematic collider in Bullet.
class KinematicCollider {
public:
    KinematicCollider(ColliderProxy& proxy, Solver& simulation);
    ~KinematicCollider();
    void Sync();

private:
    void Rebuild();
    void RemoveFromWorld();

    ColliderProxy& proxy;
    Solver& solver;
    RoundedBox syncedShape;
    std::unique_ptr<btCollisionShape> bulletShape;
    std::unique_ptr<btRigidBody> bulletBody;
};

}  // namespace Corvane::Engine
