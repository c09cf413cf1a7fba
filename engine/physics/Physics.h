#pragma once

#include <span>
#include <vector>

#include "engine/scene/World.h"

namespace Corvane::Engine {

class Body;
class Collider;
class ColliderTable;
class ContactTable;
class Solver;
struct RoundedBox;

/// A collider hit by a ray or sphere cast.
struct Hit {
    Collider* collider = nullptr;
    Vec3 point{0}, normal{0};
    float distance = 0;  ///< 0 if the cast started inside the collider
};

enum class Triggers { Ignore, Include };

/// A contact between two colliders, as seen from one of them.
struct Contact {
    Collider& own;
    Collider& other;
    Vec3 point{0};
    Vec3 normal{0};  ///< points away from the other collider
    float impulse = 0;
};

/// A component that is notified of contacts. It must be on the object of a body, or of a collider without one. Each
/// fixed step reports contacts that ended, then those that continue, then new ones in chronological order. Listeners
/// may move, stop and destroy anything. Disabled colliders are no longer reported.
class ContactListener {
public:
    virtual ~ContactListener() = default;
    // If at least one of the colliders is a trigger:
    virtual void OnTriggerEnter(const Contact&) {}
    virtual void OnTriggerStay(const Contact&) {}
    virtual void OnTriggerExit(const Contact&) {}
    // If both colliders are solid:
    virtual void OnCollisionEnter(const Contact&) {}
    virtual void OnCollisionStay(const Contact&) {}
    virtual void OnCollisionExit(const Contact&) {}
};

/// Rigid bodies, contacts, and casts of rays and spheres.
class Physics {
public:
    explicit Physics(World& world);
    ~Physics();

    Vec3 Gravity() const;
    void SetGravity(Vec3 value);

    // Casts fill the caller's buffer with the nearest hits, sorted by distance, and return their number. Colliders that
    // contain the start have distance 0. The nearest hit at a positive distance is always included.
    int Raycast(const Ray& ray, float maxDistance, uint32_t layers, Triggers triggers, std::span<Hit> hits) const;
    int SphereCast(const Ray& ray, float radius, float maxDistance, uint32_t layers, Triggers triggers,
                   std::span<Hit> hits) const;
    bool Raycast(const Ray& ray, float maxDistance, uint32_t layers, Hit& nearest,
                 Triggers triggers = Triggers::Ignore) const;

private:
    friend class Body;
    friend class Collider;
    friend class RigidBody;

    void Step();
    int Cast(const RoundedBox& shape, Vec3 direction, float maxDistance, uint32_t layers, Triggers triggers,
             std::span<Hit> hits) const;

    World& world;
    uint32_t step = 0;
    std::vector<Body*> movingBodies;  // kinematic bodies that are moving, or were in the last step
    std::unique_ptr<ColliderTable> colliders;
    std::unique_ptr<Solver> solver;
    std::unique_ptr<ContactTable> contacts;
};

}  // namespace Corvane::Engine
