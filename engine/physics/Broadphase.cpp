#include "engine/physics/Broadphase.h"

#include "engine/physics/Body.h"
#include "engine/physics/KinematicCollider.h"

namespace Corvane::Engine {

const std::vector<ListenerCache::Entry>& ListenerCache::GetListeners(const Object& object) {
    const auto components = object.Components();
    const uint64_t last = components.empty() ? 0 : components.back()->EntityId();
    if (componentCount != components.size() || lastComponentId != last) {
        componentCount = components.size();
        lastComponentId = last;
        listeners.clear();
        for (const auto& component : components) {
            if (auto* listener = component->As<ContactListener>()) listeners.push_back({component.get(), listener});
        }
    }
    return listeners;
}

ColliderProxy::ColliderProxy(Collider& collider, uint32_t number) : collider(collider), creationNumber(number) {}
ColliderProxy::~ColliderProxy() = default;

bool ColliderProxy::IsDynamic() const { return body && body->Kind() == BodyKind::Dynamic && body->IsActive(); }

void Broadphase::Add(Collider& collider) {
    if (!collider.proxy) collider.proxy = std::make_unique<ColliderProxy>(collider, nextCreationNumber++);
    entries.push_back({{}, collider.proxy.get(), &collider.GetObject(), 0, false});
    InvalidateShape(collider);
    InvalidateColliderBodies();
}

void Broadphase::Remove(Collider& collider) {
    collider.proxy->kinematicCollider.reset();
    std::erase_if(entries, [&](const Entry& entry) { return entry.proxy == collider.proxy.get(); });
}

void Broadphase::InvalidateShape(Collider& collider) {
    Entry& entry = *std::ranges::find(entries, collider.proxy.get(), &Entry::proxy);
    entry.transformVersion = entry.object->TransformVersion() - 1;
    areShapesValid = false;
}

void Broadphase::Sync(uint32_t stepNumber) {
    if (!areColliderBodiesValid || parentChangeCount != world.parentChangeCount) {
        for (Entry& entry : entries) entry.proxy->body = entry.proxy->collider.GetBody();
    }
    if (!areShapesValid || transformChangeCount != world.transformChangeCount) {
        for (Entry& entry : entries) {
            if (entry.transformVersion != entry.object->TransformVersion()) UpdateBounds(entry, stepNumber);
        }
        Sort();
    }
    areShapesValid = areColliderBodiesValid = true;
    transformChangeCount = world.transformChangeCount;
    parentChangeCount = world.parentChangeCount;
}

void Broadphase::UpdateBounds(Entry& entry, uint32_t stepNumber) {
    ColliderProxy& proxy = *entry.proxy;
    const Vec3 previousCenter = proxy.shape.center;
    proxy.shape = ComputeWorldShape(proxy.collider);
    const bool hasMoved = stepNumber && proxy.body && proxy.body->lastMoveStep == stepNumber;
    proxy.stepMovement = hasMoved ? proxy.shape.center - previousCenter : kZero;
    entry.bounds = proxy.shape.GetBounds();
    entry.bounds.min -= glm::max(proxy.stepMovement, kZero);
    entry.bounds.max -= glm::min(proxy.stepMovement, kZero);
    entry.transformVersion = entry.object->TransformVersion();
    entry.hasMoved = hasMoved;
}

void Broadphase::ClearStepMovements() {
    for (Entry& entry : entries) {
        if (!std::exchange(entry.hasMoved, false)) continue;
        entry.proxy->stepMovement = kZero;
        entry.bounds = entry.proxy->shape.GetBounds();
        areShapesValid = false;
    }
}

void Broadphase::Sort() {  // insertion sort, because the list is nearly sorted
    const auto isBefore = [](const Entry& a, const Entry& b) { return a.bounds.min.x < b.bounds.min.x; };
    for (size_t i = 1; i < entries.size(); ++i) {
        if (!isBefore(entries[i], entries[i - 1])) continue;
        const Entry entry = entries[i];
        size_t at = i;
        for (; at > 0 && isBefore(entry, entries[at - 1]); --at) entries[at] = entries[at - 1];
        entries[at] = entry;
    }
}

RoundedBox Broadphase::ComputeWorldShape(const Collider& collider) {
    const Object& object = collider.GetObject();
    const Mat4& transform = object.WorldMatrix();
    const Vec3 scale{glm::length(Vec3(transform[0])), glm::length(Vec3(transform[1])), glm::length(Vec3(transform[2]))};
    RoundedBox shape{.center = Vec3(transform * Vec4(collider.center, 1))};
    if (std::min({scale.x, scale.y, scale.z}) > 1e-6f) {
        shape.axes = {Vec3(transform[0]) / scale.x, Vec3(transform[1]) / scale.y, Vec3(transform[2]) / scale.z};
        if (glm::determinant(shape.axes) < 0) shape.axes[0] = -shape.axes[0];
    } else {
        shape.axes = glm::mat3_cast(object.Rotation());
    }

    const int axis = collider.heightAxis;
    switch (collider.shape) {
        case ColliderShape::Box:
            shape.halfExtents = glm::abs(collider.size) * scale * 0.5f;
            break;
        case ColliderShape::Sphere:
            shape.radius = collider.radius * std::max({scale.x, scale.y, scale.z});
            break;
        case ColliderShape::Capsule:
            shape.radius = collider.radius * std::max(scale[(axis + 1) % 3], scale[(axis + 2) % 3]);
            shape.halfExtents[axis] = std::max(collider.height * scale[axis] * 0.5f - shape.radius, 0.0f);
            break;
    }
    return shape;
}

}  // namespace Corvane::Engine
