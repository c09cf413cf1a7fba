#include "engine/physics/RigidBody.h"

#include <btBulletDynamicsCommon.h>

#include "engine/physics/Bullet.h"
#include "engine/physics/ColliderTable.h"
#include "engine/physics/Solver.h"

namespace Corvane::Engine {

namespace {

constexpr float kSleepSpeed = 0.4f, kSleepTurn = 0.4f;
// Rolling and spinning friction. Balls should keep rolling, but pins and barrels must come to rest. Bodies with flat
// sides come to rest anyway; more rolling friction would only keep them balanced on an edge.
constexpr float kBallRolling = 0.01f, kFlatRolling = 0.05f, kRolling = 0.3f;

bool AreSimilar(const RoundedBox& a, const RoundedBox& b) {
    constexpr float kTolerance = 1e-3f;
    const auto isNear = [](Vec3 x, Vec3 y) { return glm::distance(x, y) < kTolerance; };
    return isNear(a.center, b.center) && isNear(a.half, b.half) && std::abs(a.radius - b.radius) < kTolerance &&
           isNear(a.axes[0], b.axes[0]) && isNear(a.axes[1], b.axes[1]);
}

/// Determines a part's share of the mass.
float Volume(const RoundedBox& box) {
    const Vec3 edges = (box.half + box.radius) * 2.0f;
    return std::max(edges.x * edges.y * edges.z, 1e-6f);
}

}  // namespace

RigidBody::RigidBody(Body& body) : body(body), physics(body.GetPhysics()) { physics.solver->Add(*this); }

RigidBody::~RigidBody() {
    Drop();
    physics.solver->Remove(*this);
}

void RigidBody::Drop() {
    if (!bullet) return;
    physics.solver->WakeNeighbours(*bullet);
    physics.solver->World().removeRigidBody(bullet.get());
}

btRigidBody& RigidBody::Current() {
    if (!bullet) {
        physics.colliders->Follow();
        Build();
    }
    if (place != body.GetObject().ToWorld()) SyncFromObject();
    return *bullet;
}

RoundedBox RigidBody::FromObject(const RoundedBox& world) const {
    const Object& object = body.GetObject();
    const glm::mat3 rotation = glm::mat3_cast(glm::conjugate(object.Rotation()));
    return {rotation * (world.center - object.Position()), rotation * world.axes, world.half, world.radius};
}

Vec3 RigidBody::ClosestPoint(Vec3 point) const {
    Vec3 closest = body.GetObject().Position();
    float shortest = std::numeric_limits<float>::max();
    for (const Part& part : parts) {
        const Vec3 candidate = part.collider->collider.ClosestPoint(point);
        const float distance = glm::distance(candidate, point);
        if (distance >= shortest) continue;
        closest = candidate;
        shortest = distance;
    }
    return closest;
}

void RigidBody::CheckPart(ColliderProxy& collider) {
    const RoundedBox localShape = FromObject(collider.shape);
    const auto isSamePart = [&](const Part& part) {
        return part.collider == &collider && AreSimilar(part.shape, localShape);
    };
    ++(std::ranges::any_of(parts, isSamePart) ? knownParts : newParts);
}

void RigidBody::Follow() {
    if (knownParts != parts.size() || newParts) Build();
    knownParts = newParts = 0;
    btRigidBody& current = Current();
    if (parts.empty()) return;
    const Collider& surface = parts[0].collider->collider;
    current.setRestitution(surface.Bounciness());
    current.setFriction(std::sqrt(surface.Friction()));
}

void RigidBody::Build() {
    if (bullet) {
        body.velocity = FromBullet(bullet->getLinearVelocity());
        body.angularVelocity = FromBullet(bullet->getAngularVelocity());
        Drop();
    }
    parts.clear();
    physics.colliders->ForEach([this](ColliderProxy& collider) {
        if (collider.body != &body || collider.collider.IsTrigger()) return;
        const RoundedBox localShape = FromObject(collider.shape);
        parts.push_back({&collider, localShape, MakeShape(localShape)});
    });
    std::ranges::sort(parts, {}, [](const Part& part) { return part.collider->number; });
    Weld();

    bullet = std::make_unique<btRigidBody>(body.mass, nullptr, shape.get());
    bullet->setUserPointer(this);
    bullet->setSleepingThresholds(kSleepSpeed, kSleepTurn);
    const bool isBall = parts.size() == 1 && parts[0].shape.IsSphere();
    const bool isRound = std::ranges::all_of(parts, [](const Part& part) { return part.shape.radius > 0; });
    bullet->setRollingFriction(isBall ? kBallRolling : isRound ? kRolling : kFlatRolling);
    bullet->setSpinningFriction(isBall ? kBallRolling : kRolling);
    SyncFromObject();
    physics.solver->World().addRigidBody(bullet.get());
    bullet->setLinearVelocity(ToBullet(body.velocity));
    bullet->setAngularVelocity(ToBullet(body.angularVelocity));
    ReadSettings();
}

void RigidBody::Weld() {
    shape = std::make_unique<btCompoundShape>();
    btTransform principalTransform = btTransform::getIdentity();
    btVector3 inertia(0.1f, 0.1f, 0.1f);
    if (!parts.empty()) {
        float volume = 0;
        for (const Part& part : parts) volume += Volume(part.shape);
        std::vector<float> masses;
        for (const Part& part : parts) {
            masses.push_back(Volume(part.shape) / volume);
            shape->addChildShape(PlaceOf(part.shape), part.bullet.get());
        }
        shape->calculatePrincipalAxisTransform(masses.data(), principalTransform, inertia);
        for (int i = 0; i < shape->getNumChildShapes(); ++i) {
            shape->updateChildTransform(i, principalTransform.inverse() * shape->getChildTransform(i));
        }
    }
    center = FromBullet(principalTransform.getOrigin());
    axes = FromBullet(principalTransform.getRotation());
    inertiaOfUnit = FromBullet(inertia);
}

void RigidBody::ReadSettings() {
    if (!bullet) return;
    bullet->setMassProps(body.mass, ToBullet(inertiaOfUnit * body.mass));
    bullet->updateInertiaTensor();
    bullet->setLinearFactor(ToBullet(body.freeAlong));
    bullet->setAngularFactor(ToBullet(body.freeAround));
    bullet->setLinearVelocity(bullet->getLinearVelocity() * bullet->getLinearFactor());
    bullet->setAngularVelocity(bullet->getAngularVelocity() * bullet->getAngularFactor());

    // Bullet multiplies the velocity by (1 - damping) per second, this engine by (1 - drag * step) per step.
    const float step = physics.world.clock.fixedDelta;
    const auto dampingOf = [&](float drag) { return 1 - std::pow(std::max(1 - drag * step, 0.0f), 1 / step); };
    bullet->setDamping(dampingOf(body.drag), dampingOf(body.angularDrag));

    bullet->setFlags(body.usesGravity ? bullet->getFlags() & ~BT_DISABLE_WORLD_GRAVITY
                                      : bullet->getFlags() | BT_DISABLE_WORLD_GRAVITY);
    bullet->setGravity(body.usesGravity ? ToBullet(physics.Gravity()) : btVector3(0, 0, 0));

    btVector3 low, high;
    shape->getAabb(btTransform::getIdentity(), low, high);
    const btVector3 half = (high - low) * 0.5f;
    const float minHalfExtent = half[half.minAxis()];
    // bodies that move further in one step are swept
    bullet->setCcdMotionThreshold(minHalfExtent);
    bullet->setCcdSweptSphereRadius(minHalfExtent * 0.5f);
}

void RigidBody::SyncFromObject() {
    constexpr float kMaxCorrection = 0.05f;  // smaller corrections by game code don't wake a sleeping body
    const Object& object = body.GetObject();
    const Quat rotation = object.Rotation();
    const btTransform now(ToBullet(rotation * axes), ToBullet(object.Position() + rotation * center));
    const btTransform& before = bullet->getWorldTransform();
    if (before.getOrigin().distance(now.getOrigin()) > kMaxCorrection ||
        before.getRotation().angleShortestPath(now.getRotation()) > kMaxCorrection) {
        physics.solver->WakeNeighbours(*bullet);
        bullet->activate(true);
    }
    bullet->setCenterOfMassTransform(now);
    bullet->setInterpolationWorldTransform(now);
    if (bullet->getBroadphaseHandle()) physics.solver->World().updateSingleAabb(bullet.get());
    place = object.ToWorld();
}

void RigidBody::MoveObject(uint32_t step) {
    Object& object = body.GetObject();
    // The solver doesn't move sleeping bodies, but may have moved a parent of this one.
    if (!bullet->isActive() && place == object.ToWorld()) return;
    const btTransform& now = bullet->getWorldTransform();
    const Quat rotation = glm::normalize(FromBullet(now.getRotation()) * glm::conjugate(axes));
    object.SetPlace(FromBullet(now.getOrigin()) - rotation * center, rotation);
    place = object.ToWorld();
    body.stepOfMove = step;
}

}  // namespace Corvane::Engine
