#pragma once

#include "engine/physics/Solver.h"

class btCollisionShape;
class btRigidBody;

namespace Corvane::Engine {

/// A static or kinematic collider in Bullet.
class Obstacle {
public:
    Obstacle(ColliderProxy& collider, Solver& solver);
    ~Obstacle();
    void Sync();

private:
    void Build();
    void RemoveFromWorld();

    ColliderProxy& collider;
    Solver& solver;
    RoundedBox shape;
    std::unique_ptr<btCollisionShape> bulletShape;
    std::unique_ptr<btRigidBody> bulletBody;
};

}  // namespace Corvane::Engine
