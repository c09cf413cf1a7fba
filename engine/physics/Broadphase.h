#pragma once

#include "engine/physics/Collider.h"
#include "engine/physics/RoundedBox.h"

namespace Corvane::Engine {

class KinematicCollider;

/// Caches the contact listeners on an object.
class ListenerCache {
public:
    struct Entry {
        Component* component;
        ContactListener* listener;
    };
    const std::vector<Entry>& GetListeners(const Object& object);

private:
    // The number of components and the id of the last one when `listeners` was last updated. Used to detect added and
    // removed components.
    size_t componentCount = 0;
    uint64_t lastComponentId = 0;
    std::vector<Entry> listeners;
};

/// The physics data of a collider.
struct ColliderProxy {
    ColliderProxy(Collider& collider, uint32_t creationNumber);
    ~ColliderProxy();
    /// True if Bullet moves this collider.
    bool IsDynamic() const;

    Collider& collider;
    const uint32_t creationNumber;  ///< in order of creation, so that sorting gives the same result in every run
    Body* body = nullptr;
    RoundedBox shape;
    Vec3 stepMovement{0};  ///< movement of the centre during this step
    ListenerCache listenerCache;
    /// The collider in Bullet; nullptr for triggers and dynamic bodies.
    std::unique_ptr<KinematicCollider> kinematicCollider;
};

/// All active colliders, sorted by x to find overlapping pairs quickly (sweep and prune).
class Broadphase {
public:
    explicit Broadphase(World& world) : world(world) {}

    void Add(Collider& collider);
    void Remove(Collider& collider);
    void InvalidateShape(Collider& collider);
    void InvalidateColliderBodies() { areColliderBodiesValid = false; }

    /// Updates the shapes and bounds of colliders that have changed since the last call. If a body moved in physics
    /// step `stepNumber`, the bounds also cover its path, so that fast bodies don't pass through others undetected.
    void Sync(uint32_t stepNumber = 0);
    void ClearStepMovements();

    /// Calls a function for each collider whose bounds overlap `queryBounds`.
    template <class Function>
    void ForEachOverlapping(const Bounds& queryBounds, Function&& function) const {
        for (const Entry& entry : entries) {
            if (entry.bounds.min.x > queryBounds.max.x) break;
            if (queryBounds.min.x <= entry.bounds.max.x && OverlapInYZ(entry.bounds, queryBounds))
                function(*entry.proxy);
        }
    }
    /// Calls a function for each pair of colliders whose bounds overlap.
    template <class Function>
    void ForEachOverlappingPair(Function&& function) const {
        const Entry* const end = entries.data() + entries.size();
        for (const Entry* a = entries.data(); a != end; ++a) {
            for (const Entry* b = a + 1; b != end && b->bounds.min.x <= a->bounds.max.x; ++b) {
                if (OverlapInYZ(b->bounds, a->bounds)) function(*a->proxy, *b->proxy);
            }
        }
    }
    template <class Function>
    void ForEachProxy(Function&& function) const {
        for (const Entry& entry : entries) function(*entry.proxy);
    }

    static RoundedBox ComputeWorldShape(const Collider& collider);

private:
    struct Entry {
        Bounds bounds;  // including the path
        ColliderProxy* proxy;
        const Object* object;
        uint32_t transformVersion;  // the object's transform version when the shape was computed
        bool hasMoved;
    };
    /// Whether two bounds overlap in y and z. The caller has already compared x. Tests z first, because it rules out
    /// more pairs than y.
    static bool OverlapInYZ(const Bounds& a, const Bounds& b) {
        return a.min.z <= b.max.z && b.min.z <= a.max.z && a.min.y <= b.max.y && b.min.y <= a.max.y;
    }
    void UpdateBounds(Entry& entry, uint32_t stepNumber);
    void Sort();

    World& world;
    std::vector<Entry> entries;
    uint32_t nextCreationNumber = 0;
    uint64_t transformChangeCount = 0, parentChangeCount = 0;
    bool areShapesValid = true, areColliderBodiesValid = true;
};

}  // namespace Corvane::Engine
