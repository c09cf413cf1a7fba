#pragma once

#include "engine/physics/Broadphase.h"
#include "engine/physics/ContactTracker.h"

class btCollisionObject;
class btDiscreteDynamicsWorld;

namespace Corvane::Engine {

class RigidBody;

/// Simulates dynamic bodies with Bullet.
class BulletSimulation {
public:
    BulletSimulation();
    ~BulletSimulation();

    void Add(RigidBody& body) { bodies.push_back(&body); }
    void Remove(RigidBody& body) { std::erase(bodies, &body); }
    bool IsEmpty() const { return bodies.empty(); }
    void Step(uint32_t stepNumber, float deltaTime, Broadphase& broadphase);
    void CollectContacts(std::vector<ContactPair>& pairs) const;

    Vec3 Gravity() const;
    void SetGravity(Vec3 value);

    btDiscreteDynamicsWorld& BulletWorld() { return *bulletWorld; }
    /// Wakes all bodies that touch `object`. Call before moving or removing it.
    void WakeTouchingBodies(const btCollisionObject& object);

private:
    void SyncBulletColliders(Broadphase& broadphase);

    struct BulletWorldParts;  // Bullet's objects, whose headers are only included in the source file
    std::unique_ptr<BulletWorldParts> bulletWorldParts;
    std::unique_ptr<btDiscreteDynamicsWorld> bulletWorld;
    std::vector<RigidBody*> bodies;
};

}  // namespace Corvane::Engine
