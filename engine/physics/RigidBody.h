#pragma once

#include "engine/physics/Body.h"
#include "engine/physics/RoundedBox.h"

class btCollisionShape;
class btCompoundShape;
class btRigidBody;

namespace Corvane::Engine {

struct ColliderProxy;

/// A dynamic body in Bullet. It consists of the body's solid colliders, combined around their centre of mass.
class RigidBody {
public:
    explicit RigidBody(Body& body);
    ~RigidBody();

    /// Returns Bullet's body after moving it to the object's current position.
    btRigidBody& GetSyncedBody();
    void ApplySettings();

    // Before each step, the solver calls CheckPart for each of the body's colliders, and then ApplyPartChanges.
    void CheckPart(ColliderProxy& collider);
    void ApplyPartChanges();
    /// Moves the object to the position that Bullet has computed.
    void MoveObject(uint32_t step);

    /// The point of the body that is closest to `point`, or `point` itself if it is inside.
    Vec3 ClosestPoint(Vec3 point) const;
    ColliderProxy& PartAt(int index) const { return *parts[size_t(index)].collider; }

private:
    struct Part {
        ColliderProxy* collider;
        RoundedBox shape;  // relative to the object
        std::unique_ptr<btCollisionShape> bulletShape;
    };
    RoundedBox ToObjectSpace(const RoundedBox& shape) const;
    void Build();
    void CombineShapes();
    void RemoveFromWorld();
    void SyncFromObject();

    Body& body;
    Physics& physics;
    Mat4 syncedTransform{0};  // the object's transform when it was last synchronised with Bullet
    Vec3 centerOfMass{0};     // centre of mass and axes of inertia, relative to the object
    Quat inertiaAxes{1, 0, 0, 0};
    Vec3 unitInertia{1};  // moments of inertia for a mass of 1
    size_t unchangedPartCount = 0, changedPartCount = 0;
    std::vector<Part> parts;
    std::unique_ptr<btCompoundShape> shape;
    std::unique_ptr<btRigidBody> bulletBody;
};

}  // namespace Corvane::Engine
