#include "engine/physics/Physics.h"

#include "engine/physics/Body.h"
#include "engine/physics/Broadphase.h"
#include "engine/physics/BulletSimulation.h"
#include "engine/physics/ContactTracker.h"
#include "engine/physics/RigidBody.h"

namespace Corvane::Engine {

Physics::Physics(World& world)
    : world(world),
      broadphase(std::make_unique<Broadphase>(world)),
      simulation(std::make_unique<BulletSimulation>()),
      contactTracker(std::make_unique<ContactTracker>()) {
    world.AddCallback(Phase::Physics, [this] { Step(); });
}

Physics::~Physics() = default;

void Physics::Step() {
    ++stepNumber;
    const float seconds = world.clock.fixedDeltaTime;
    broadphase->ClearStepMovements();
    broadphase->Sync();
    std::erase_if(movingKinematicBodies, [&](Body* body) { return !body->ApplyMove(stepNumber, seconds); });
    if (!simulation->IsEmpty()) {
        broadphase->Sync(stepNumber);
        simulation->Step(stepNumber, seconds, *broadphase);
    }
    broadphase->Sync(stepNumber);
    contactTracker->Update(*broadphase, *simulation);
}

Vec3 Physics::Gravity() const { return simulation->Gravity(); }
void Physics::SetGravity(Vec3 value) { simulation->SetGravity(value); }

// ---- Queries ----

namespace {

/// Keeps the nearest hits in the caller's buffer, sorted by distance.
class NearestHits {
public:
    explicit NearestHits(std::span<Hit> hits) : hits(hits) {}

    void Add(const Hit& hit) {
        if (hit.distance > 0 && (!nearestAhead.collider || hit.distance < nearestAhead.distance)) nearestAhead = hit;
        if (count < hits.size()) {
            ++count;
        } else if (hits.empty() || hit.distance >= hits.back().distance) {
            return;
        }
        size_t at = count - 1;
        for (; at > 0 && hits[at - 1].distance > hit.distance; --at) hits[at] = hits[at - 1];
        hits[at] = hit;
    }

    int Finish() {
        const bool isFull = count && count == hits.size();
        if (isFull && hits.back().distance == 0 && nearestAhead.collider) hits.back() = nearestAhead;
        return int(count);
    }

private:
    std::span<Hit> hits;
    size_t count = 0;
    Hit nearestAhead;  // the nearest hit at a positive distance
};

bool MatchesFilter(const ColliderProxy& proxy, uint32_t layers, TriggerFilter triggers) {
    return layers >> proxy.collider.GetObject().Layer() & 1 &&
           (triggers == TriggerFilter::Include || !proxy.collider.IsTrigger());
}

}  // namespace

int Physics::ShapeCast(const RoundedBox& shape, Vec3 direction, float maxDistance, uint32_t layerMask,
                       TriggerFilter triggerFilter, std::span<Hit> hits) const {
    constexpr float kFarthest = 1e5f;
    const float length = std::min(maxDistance, kFarthest);
    direction = Normalized(direction);
    Bounds sweptBounds = shape.GetBounds();
    sweptBounds.min += glm::min(direction * length, kZero);
    sweptBounds.max += glm::max(direction * length, kZero);

    broadphase->Sync();
    NearestHits nearest(hits);
    broadphase->ForEachOverlapping(sweptBounds, [&](const ColliderProxy& proxy) {
        if (!MatchesFilter(proxy, layerMask, triggerFilter)) return;
        const auto impact = Sweep(shape, direction, length, proxy.shape);
        if (impact) nearest.Add({&proxy.collider, impact->point, impact->normal, impact->distance});
    });
    return nearest.Finish();
}

int Physics::Raycast(const Ray& ray, float maxDistance, uint32_t layerMask, TriggerFilter triggerFilter,
                     std::span<Hit> hits) const {
    return SphereCast(ray, 0, maxDistance, layerMask, triggerFilter, hits);
}

int Physics::SphereCast(const Ray& ray, float radius, float maxDistance, uint32_t layerMask,
                        TriggerFilter triggerFilter, std::span<Hit> hits) const {
    return ShapeCast(RoundedBox::Sphere(ray.origin, radius), ray.direction, maxDistance, layerMask, triggerFilter,
                     hits);
}

bool Physics::Raycast(const Ray& ray, float maxDistance, uint32_t layerMask, Hit& nearestHit,
                      TriggerFilter triggerFilter) const {
    return Raycast(ray, maxDistance, layerMask, triggerFilter, {&nearestHit, 1}) > 0;
}

}  // namespace Corvane::Engine
