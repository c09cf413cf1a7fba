#pragma once

#include "engine/physics/Body.h"
#include "engine/physics/RoundedBox.h"

class btCollisionShape;
class btCompoundShape;
class btRigidBody;

namespace Corvane::Engine {

struct ColliderProxy;

/// The Bullet counterpart of a dynamic Body: a compound shape made of all solid colliders of the body.
class RigidBody {
public:
    explicit RigidBody(Body& body);
    ~RigidBody();

    /// Updates the Bullet body to the object's current position, and returns it.
    btRigidBody& GetSyncedBulletBody();
    void ApplySettings();

    // Called by BulletSimulation before each step: first CompareWithChildShapes() for each collider of the body, then
    // ApplyColliderChanges(), which rebuilds the Bullet body if any collider has changed.
    void CompareWithChildShapes(ColliderProxy& proxy);
    void ApplyColliderChanges();
    /// Copies the position and rotation computed by Bullet to the object.
    void SyncToObject(uint32_t stepNumber);

    /// The closest point on the body, or `point` itself if it is inside.
    Vec3 ClosestPoint(Vec3 point) const;
    ColliderProxy& ColliderProxyAt(int index) const { return *childShapes[size_t(index)].proxy; }

private:
    struct ChildShape {
        ColliderProxy* proxy;
        RoundedBox shape;  // relative to the object
        std::unique_ptr<btCollisionShape> bulletShape;
    };
    RoundedBox ToObjectSpace(const RoundedBox& shape) const;
    void Rebuild();
    void BuildCompoundShape();
    void RemoveFromWorld();
    void SyncFromObject();

    Body& body;
    Physics& physics;
    Mat4 syncedTransform{0};  // the object's transform when it was last synchronised with Bullet
    Vec3 centerOfMass{0};     // centre of mass and axes of inertia, relative to the object
    Quat inertiaAxes{1, 0, 0, 0};
    Vec3 inertiaPerMass{1};  // moments of inertia for a mass of 1
    size_t matchedColliderCount = 0, unmatchedColliderCount = 0;
    std::vector<ChildShape> childShapes;
    std::unique_ptr<btCompoundShape> compoundShape;
    std::unique_ptr<btRigidBody> bulletBody;
};

}  // namespace Corvane::Engine
