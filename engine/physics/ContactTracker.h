#pragma once

#include "engine/physics/Broadphase.h"

namespace Corvane::Engine {

struct ContactPair {
    ColliderProxy* first;  ///< the collider that was created first
    ColliderProxy* second;
    float time = 0;  ///< time within this step when the contact began, 0 to 1
    Vec3 point{0};
    Vec3 normal{0};  ///< points from the second collider to the first
    float impulse = 0;

    uint64_t Key() const { return uint64_t(first->creationNumber) << 32 | second->creationNumber; }
};

/// Keeps track of which colliders touch. Each step compares the touching pairs with those of the previous step and
/// notifies the contact listeners of both colliders.
class ContactTracker {
public:
    void Update(const Broadphase& broadphase, const BulletSimulation& simulation);
    /// Removes all contacts of a collider, without notifying listeners.
    void RemoveContacts(const ColliderProxy& proxy);

private:
    enum class ContactPhase { Ended, Continued, Began };
    struct ContactEvent {
        ContactPhase phase;
        ContactPair pair;
    };
    void DetectContact(ColliderProxy& first, ColliderProxy& second);
    bool WereTouching(uint64_t pairKey) const;
    void MergeDuplicatePairs();
    void CollectEvents();
    void NotifyListeners(const ContactEvent& event, bool notifyFirstCollider) const;

    std::vector<ContactPair> pairs, previousPairs;  // sorted by Key
    std::vector<ContactEvent> pendingEvents;
};

}  // namespace Corvane::Engine
