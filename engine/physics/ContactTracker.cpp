#include "engine/physics/ContactTracker.h"

#include "engine/physics/Body.h"
#include "engine/physics/BulletSimulation.h"

namespace Corvane::Engine {

void ContactTracker::Update(const Broadphase& broadphase, const BulletSimulation& simulation) {
    std::swap(pairs, previousPairs);
    pairs.clear();
    simulation.CollectContacts(pairs);
    broadphase.ForEachOverlappingPair([this](ColliderProxy& a, ColliderProxy& b) {
        a.creationNumber < b.creationNumber ? DetectContact(a, b) : DetectContact(b, a);
    });
    MergeDuplicatePairs();
    CollectEvents();
    for (size_t i = 0; i < pendingEvents.size(); ++i) {
        NotifyListeners(pendingEvents[i], true);
        NotifyListeners(pendingEvents[i], false);
    }
    pendingEvents.clear();
}

void ContactTracker::DetectContact(ColliderProxy& first, ColliderProxy& second) {
    if (first.body == second.body) return;  // parts of the same body, or both static
    ContactPair pair{&first, &second};
    const Vec3 relativePath = first.stepMovement - second.stepMovement;
    if (relativePath != kZero && !WereTouching(pair.Key())) {
        const float length = glm::length(relativePath);
        RoundedBox moving = first.shape;
        moving.center -= relativePath;
        if (const auto impact = Sweep(moving, relativePath / length, length, second.shape)) {
            pair.time = impact->distance / length;
            pair.point = impact->point;
            pair.normal = impact->normal;
            return pairs.push_back(pair);
        }
        pair.time = 1;
    }

    const bool areSolid = !first.collider.IsTrigger() && !second.collider.IsTrigger();
    if (areSolid && (first.IsDynamic() || second.IsDynamic())) return;  // Bullet reports these contacts
    const auto overlap = FindOverlap(first.shape, second.shape);
    if (!overlap) return;
    pair.point = overlap->point;
    pair.normal = overlap->normal;
    pairs.push_back(pair);
}

bool ContactTracker::WereTouching(uint64_t pairKey) const {
    const auto found = std::ranges::lower_bound(previousPairs, pairKey, {}, &ContactPair::Key);
    return found != previousPairs.end() && found->Key() == pairKey;
}

void ContactTracker::MergeDuplicatePairs() {
    std::ranges::sort(pairs, {}, [](const ContactPair& pair) { return std::pair(pair.Key(), pair.time); });
    size_t count = 0;
    for (const ContactPair& pair : pairs) {
        if (count && pairs[count - 1].Key() == pair.Key()) {
            pairs[count - 1].impulse += pair.impulse;
        } else {
            pairs[count++] = pair;
        }
    }
    pairs.erase(pairs.begin() + ptrdiff_t(count), pairs.end());
}

void ContactTracker::CollectEvents() {
    auto last = previousPairs.begin();
    for (const ContactPair& pair : pairs) {
        for (; last != previousPairs.end() && last->Key() < pair.Key(); ++last)
            pendingEvents.push_back({ContactPhase::Ended, *last});
        const bool isContinued = last != previousPairs.end() && last->Key() == pair.Key();
        if (isContinued) ++last;
        pendingEvents.push_back({isContinued ? ContactPhase::Continued : ContactPhase::Began, pair});
    }
    for (; last != previousPairs.end(); ++last) pendingEvents.push_back({ContactPhase::Ended, *last});

    std::ranges::sort(pendingEvents, {}, [](const ContactEvent& change) {
        return std::tuple(change.phase, change.phase == ContactPhase::Began ? change.pair.time : 0, change.pair.Key());
    });
}

void ContactTracker::NotifyListeners(const ContactEvent& event, bool notifyFirstCollider) const {
    using Call = void (ContactListener::*)(const Contact&);
    static constexpr Call kTriggerCalls[] = {&ContactListener::OnTriggerExit, &ContactListener::OnTriggerStay,
                                             &ContactListener::OnTriggerEnter};
    static constexpr Call kCollisionCalls[] = {&ContactListener::OnCollisionExit, &ContactListener::OnCollisionStay,
                                               &ContactListener::OnCollisionEnter};
    const ContactPair& pair = event.pair;
    if (!pair.first) return;  // the contact was removed by an earlier listener
    ColliderProxy& own = notifyFirstCollider ? *pair.first : *pair.second;
    Collider& other = notifyFirstCollider ? pair.second->collider : pair.first->collider;
    const bool isTrigger = own.collider.IsTrigger() || other.IsTrigger();
    const Call call = (isTrigger ? kTriggerCalls : kCollisionCalls)[size_t(event.phase)];

    const Contact contact{own.collider, other, pair.point, notifyFirstCollider ? pair.normal : -pair.normal,
                          pair.impulse};
    const Object& owner = own.body ? own.body->GetObject() : own.collider.GetObject();
    for (const auto& entry : own.listenerCache.GetListeners(owner)) {
        if (pair.first && entry.component->IsActive()) (entry.listener->*call)(contact);
    }
}

void ContactTracker::RemoveContacts(const ColliderProxy& proxy) {
    const auto involves = [&](const ContactPair& pair) { return pair.first == &proxy || pair.second == &proxy; };
    std::erase_if(pairs, involves);
    for (ContactEvent& item : pendingEvents) {
        if (involves(item.pair)) item.pair.first = item.pair.second = nullptr;
    }
}

}  // namespace Corvane::Engine
