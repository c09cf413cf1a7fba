#include "engine/physics/RigidBody.h"

#include <btBulletDynamicsCommon.h>

#include "engine/physics/Broadphase.h"
#include "engine/physics/Bullet.h"
#include "engine/physics/BulletSimulation.h"

namespace Corvane::Engine {

namespace {

constexpr float kSleepSpeed = 0.4f, kSleepTurn = 0.4f;
// Rolling friction of balls, bodies with flat sides, and all others. Balls should keep rolling, but pins and barrels
// must come to rest. Bodies with flat sides come to rest anyway, and higher friction would only keep them balanced on
// an edge.
constexpr float kBallRolling = 0.01f, kFlatRolling = 0.05f, kRolling = 0.3f;

bool AreSimilar(const RoundedBox& a, const RoundedBox& b) {
    constexpr float kTolerance = 1e-3f;
    const auto isNear = [](Vec3 x, Vec3 y) { return glm::distance(x, y) < kTolerance; };
    return isNear(a.center, b.center) && isNear(a.halfExtents, b.halfExtents) &&
           std::abs(a.radius - b.radius) < kTolerance && isNear(a.axes[0], b.axes[0]) && isNear(a.axes[1], b.axes[1]);
}

/// The approximate volume of a child shape, used to distribute the body's mass.
float Volume(const RoundedBox& box) {
    const Vec3 edges = (box.halfExtents + box.radius) * 2.0f;
    return std::max(edges.x * edges.y * edges.z, 1e-6f);
}

}  // namespace

RigidBody::RigidBody(Body& body) : body(body), physics(body.GetPhysics()) { physics.simulation->Add(*this); }

RigidBody::~RigidBody() {
    RemoveFromWorld();
    physics.simulation->Remove(*this);
}

void RigidBody::RemoveFromWorld() {
    if (!bulletBody) return;
    physics.simulation->WakeTouchingBodies(*bulletBody);
    physics.simulation->BulletWorld().removeRigidBody(bulletBody.get());
}

btRigidBody& RigidBody::GetSyncedBulletBody() {
    if (!bulletBody) {
        physics.broadphase->Sync();
        Rebuild();
    }
    if (syncedTransform != body.GetObject().WorldMatrix()) SyncFromObject();
    return *bulletBody;
}

RoundedBox RigidBody::ToObjectSpace(const RoundedBox& shape) const {
    const Object& object = body.GetObject();
    const glm::mat3 rotation = glm::mat3_cast(glm::conjugate(object.Rotation()));
    return {rotation * (shape.center - object.Position()), rotation * shape.axes, shape.halfExtents, shape.radius};
}

Vec3 RigidBody::ClosestPoint(Vec3 point) const {
    const Object& object = body.GetObject();
    const Vec3 localPoint = glm::conjugate(object.Rotation()) * (point - object.Position());
    Vec3 closest{0};
    float shortest = std::numeric_limits<float>::max();
    for (const ChildShape& part : childShapes) {  // its collider may have been destroyed since the last physics step
        const Vec3 candidate = part.shape.ClosestPoint(localPoint);
        const float distance = glm::distance(candidate, localPoint);
        if (distance >= shortest) continue;
        closest = candidate;
        shortest = distance;
    }
    return object.Position() + object.Rotation() * closest;
}

void RigidBody::CompareWithChildShapes(ColliderProxy& proxy) {
    const RoundedBox localShape = ToObjectSpace(proxy.shape);
    const auto isSamePart = [&](const ChildShape& part) {
        return part.proxy == &proxy && AreSimilar(part.shape, localShape);
    };
    ++(std::ranges::any_of(childShapes, isSamePart) ? matchedColliderCount : unmatchedColliderCount);
}

void RigidBody::ApplyColliderChanges() {
    if (matchedColliderCount != childShapes.size() || unmatchedColliderCount) Rebuild();
    matchedColliderCount = unmatchedColliderCount = 0;
    btRigidBody& current = GetSyncedBulletBody();
    if (childShapes.empty()) return;
    const Collider& surface = childShapes[0].proxy->collider;
    current.setRestitution(surface.Bounciness());
    current.setFriction(std::sqrt(surface.Friction()));
}

void RigidBody::Rebuild() {
    if (bulletBody) {
        body.velocity = FromBullet(bulletBody->getLinearVelocity());
        body.angularVelocity = FromBullet(bulletBody->getAngularVelocity());
        RemoveFromWorld();
    }
    childShapes.clear();
    physics.broadphase->ForEachProxy([this](ColliderProxy& proxy) {
        if (proxy.body != &body || proxy.collider.IsTrigger()) return;
        const RoundedBox localShape = ToObjectSpace(proxy.shape);
        childShapes.push_back({&proxy, localShape, MakeBulletShape(localShape)});
    });
    std::ranges::sort(childShapes, {}, [](const ChildShape& part) { return part.proxy->creationNumber; });
    BuildCompoundShape();

    bulletBody = std::make_unique<btRigidBody>(body.mass, nullptr, compoundShape.get());
    bulletBody->setUserPointer(this);
    bulletBody->setSleepingThresholds(kSleepSpeed, kSleepTurn);
    const bool isBall = childShapes.size() == 1 && childShapes[0].shape.IsSphere();
    const bool isRound = std::ranges::all_of(childShapes, [](const ChildShape& part) { return part.shape.radius > 0; });
    bulletBody->setRollingFriction(isBall ? kBallRolling : isRound ? kRolling : kFlatRolling);
    bulletBody->setSpinningFriction(isBall ? kBallRolling : kRolling);
    SyncFromObject();
    physics.simulation->BulletWorld().addRigidBody(bulletBody.get());
    bulletBody->setLinearVelocity(ToBullet(body.velocity));
    bulletBody->setAngularVelocity(ToBullet(body.angularVelocity));
    ApplySettings();
}

void RigidBody::BuildCompoundShape() {
    compoundShape = std::make_unique<btCompoundShape>();
    btTransform principalTransform = btTransform::getIdentity();
    btVector3 inertia(0.1f, 0.1f, 0.1f);
    if (!childShapes.empty()) {
        float volume = 0;
        for (const ChildShape& part : childShapes) volume += Volume(part.shape);
        std::vector<float> masses;
        for (const ChildShape& part : childShapes) {
            masses.push_back(Volume(part.shape) / volume);
            compoundShape->addChildShape(ToBulletTransform(part.shape), part.bulletShape.get());
        }
        compoundShape->calculatePrincipalAxisTransform(masses.data(), principalTransform, inertia);
        for (int i = 0; i < compoundShape->getNumChildShapes(); ++i) {
            compoundShape->updateChildTransform(i, principalTransform.inverse() * compoundShape->getChildTransform(i));
        }
    }
    centerOfMass = FromBullet(principalTransform.getOrigin());
    inertiaAxes = FromBullet(principalTransform.getRotation());
    inertiaPerMass = FromBullet(inertia);
}

void RigidBody::ApplySettings() {
    if (!bulletBody) return;
    bulletBody->setMassProps(body.mass, ToBullet(inertiaPerMass * body.mass));
    bulletBody->updateInertiaTensor();
    bulletBody->setLinearFactor(ToBullet(body.movementAxes));
    bulletBody->setAngularFactor(ToBullet(body.rotationAxes));
    bulletBody->setLinearVelocity(bulletBody->getLinearVelocity() * bulletBody->getLinearFactor());
    bulletBody->setAngularVelocity(bulletBody->getAngularVelocity() * bulletBody->getAngularFactor());

    // Convert Body::Drag to Bullet's damping. Bullet multiplies the velocity by (1 - damping) per second, and
    // Body::Drag by (1 - drag * step) per step.
    const float step = physics.world.clock.fixedDeltaTime;
    const auto dampingOf = [&](float drag) { return 1 - std::pow(std::max(1 - drag * step, 0.0f), 1 / step); };
    bulletBody->setDamping(dampingOf(body.drag), dampingOf(body.angularDrag));

    bulletBody->setFlags(body.isGravityEnabled ? bulletBody->getFlags() & ~BT_DISABLE_WORLD_GRAVITY
                                               : bulletBody->getFlags() | BT_DISABLE_WORLD_GRAVITY);
    bulletBody->setGravity(body.isGravityEnabled ? ToBullet(physics.Gravity()) : btVector3(0, 0, 0));

    btVector3 low, high;
    compoundShape->getAabb(btTransform::getIdentity(), low, high);
    const btVector3 half = (high - low) * 0.5f;
    const float minHalfExtent = half[half.minAxis()];
    // Enable continuous collision detection for bodies that move further than this in one step.
    bulletBody->setCcdMotionThreshold(minHalfExtent);
    bulletBody->setCcdSweptSphereRadius(minHalfExtent * 0.5f);
}

void RigidBody::SyncFromObject() {
    constexpr float kMaxCorrection = 0.05f;  // smaller corrections by game code don't wake a sleeping body
    const Object& object = body.GetObject();
    const Quat rotation = object.Rotation();
    const btTransform now(ToBullet(rotation * inertiaAxes), ToBullet(object.Position() + rotation * centerOfMass));
    const btTransform& before = bulletBody->getWorldTransform();
    if (before.getOrigin().distance(now.getOrigin()) > kMaxCorrection ||
        before.getRotation().angleShortestPath(now.getRotation()) > kMaxCorrection) {
        physics.simulation->WakeTouchingBodies(*bulletBody);
        bulletBody->activate(true);
    }
    bulletBody->setCenterOfMassTransform(now);
    bulletBody->setInterpolationWorldTransform(now);
    if (bulletBody->getBroadphaseHandle()) physics.simulation->BulletWorld().updateSingleAabb(bulletBody.get());
    syncedTransform = object.WorldMatrix();
}

void RigidBody::SyncToObject(uint32_t stepNumber) {
    Object& object = body.GetObject();
    // Skip sleeping bodies, unless their object has moved together with its parent.
    if (!bulletBody->isActive() && syncedTransform == object.WorldMatrix()) return;
    const btTransform& now = bulletBody->getWorldTransform();
    const Quat rotation = glm::normalize(FromBullet(now.getRotation()) * glm::conjugate(inertiaAxes));
    object.SetPositionAndRotation(FromBullet(now.getOrigin()) - rotation * centerOfMass, rotation);
    syncedTransform = object.WorldMatrix();
    body.lastMoveStep = stepNumber;
}

}  // namespace Corvane::Engine
