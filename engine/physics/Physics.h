#pragma once

#include <span>
#include <vector>

#include "engine/scene/World.h"

namespace Corvane::Engine {

class Body;
class Collider;
class Broadphase;
class ContactTracker;
class BulletSimulation;
struct RoundedBox;

/// A collider that was hit by a ray cast or sphere cast.
struct Hit {
    Collider* collider = nullptr;
    Vec3 point{0}, normal{0};
    float distance = 0;  ///< distance from the start of the cast; 0 if it started inside the collider
};

enum class TriggerFilter { Ignore, Include };

/// A contact between two colliders. `ownCollider` is the collider of the notified listener.
struct Contact {
    Collider& ownCollider;
    Collider& otherCollider;
    Vec3 point{0};
    Vec3 normal{0};  ///< points away from the other collider
    float impulse = 0;
};

/// Interface for components that are notified of contacts. The component must be on the body's object, or on the
/// collider's object if there is no body. Each fixed step reports ended contacts first, then continuing ones, then new
/// ones. Callbacks may move, disable or destroy any object. When a collider is disabled, its contacts end without a
/// callback.
class ContactListener {
public:
    virtual ~ContactListener() = default;
    // Called instead of the collision callbacks if at least one of the colliders is a trigger.
    virtual void OnTriggerEnter(const Contact&) {}
    virtual void OnTriggerStay(const Contact&) {}
    virtual void OnTriggerExit(const Contact&) {}
    // Called if both colliders are solid.
    virtual void OnCollisionEnter(const Contact&) {}
    virtual void OnCollisionStay(const Contact&) {}
    virtual void OnCollisionExit(const Contact&) {}
};

/// Simulates rigid bodies, reports contacts, and performs ray and sphere casts.
class Physics {
public:
    explicit Physics(World& world);
    ~Physics();

    Vec3 Gravity() const;
    void SetGravity(Vec3 value);

    // Finds the colliders along a ray. Writes the nearest hits to `hits`, sorted by distance, and returns their number.
    // Colliders that contain the ray's origin have distance 0. If they fill the whole buffer, the last one is replaced
    // with the nearest collider ahead of the origin.
    int Raycast(const Ray& ray, float maxDistance, uint32_t layerMask, TriggerFilter triggerFilter,
                std::span<Hit> hits) const;
    int SphereCast(const Ray& ray, float radius, float maxDistance, uint32_t layerMask, TriggerFilter triggerFilter,
                   std::span<Hit> hits) const;
    bool Raycast(const Ray& ray, float maxDistance, uint32_t layerMask, Hit& nearestHit,
                 TriggerFilter triggerFilter = TriggerFilter::Ignore) const;

private:
    friend class Body;
    friend class Collider;
    friend class RigidBody;

    void Step();
    int ShapeCast(const RoundedBox& shape, Vec3 direction, float maxDistance, uint32_t layerMask,
                  TriggerFilter triggerFilter, std::span<Hit> hits) const;

    World& world;
    uint32_t stepNumber = 0;
    std::vector<Body*> movingKinematicBodies;  // kinematic bodies that are moving or moved in the last step
    std::unique_ptr<Broadphase> broadphase;
    std::unique_ptr<BulletSimulation> simulation;
    std::unique_ptr<ContactTracker> contactTracker;
};

}  // namespace Corvane::Engine
