#pragma once

#include "engine/physics/Body.h"
#include "engine/physics/RoundedBox.h"

class btCollisionShape;
class btCompoundShape;
class btRigidBody;

namespace Corvane::Engine {

struct ColliderProxy;

/// A dynamic body as Bullet moves it: its solid colliders, welded together around their centre of mass.
class RigidBody {
public:
    explicit RigidBody(Body& body);
    ~RigidBody();

    /// Bullet's body, at the present place of the object.
    btRigidBody& Current();
    void ReadSettings();

    // Before each step the solver shows it all its colliders, and at the end it takes over what is different.
    void See(ColliderProxy& collider);
    void Follow();
    /// Moves the object to where Bullet has brought the body.
    void MoveObject(uint32_t step);

    /// The point itself when it lies inside.
    Vec3 ClosestPoint(Vec3 point) const;
    ColliderProxy& PartAt(int index) const { return *parts[size_t(index)].collider; }

private:
    struct Part {
        ColliderProxy* collider;
        RoundedBox shape;  // as seen from the object
        std::unique_ptr<btCollisionShape> bullet;
    };
    RoundedBox FromObject(const RoundedBox& shape) const;
    void Build();
    void Weld();
    void Drop();
    void TakePlace();

    Body& body;
    Physics& physics;
    Mat4 place{0};   // of the object when it was last in step with Bullet
    Vec3 center{0};  // of its mass, and the axes of its inertia, as seen from the object
    Quat axes{1, 0, 0, 0};
    Vec3 inertiaOfUnit{1};  // for a mass of 1
    size_t knownParts = 0, newParts = 0;
    std::vector<Part> parts;
    std::unique_ptr<btCompoundShape> shape;
    std::unique_ptr<btRigidBody> bullet;
};

}  // namespace Corvane::Engine
