#pragma once

#include "engine/physics/Physics.h"

namespace Corvane::Engine {

enum class ColliderShape { Box, Sphere, Capsule };

/// A solid shape, or a trigger that only notices. It belongs to the nearest Body on its object or above; without one it
/// stands still. Places, sizes and switches may change at any time and hold for the next query.
class Collider : public Component {
public:
    static void Describe(Type<Collider>& type);
    Collider();
    ~Collider() override;

    ColliderShape Shape() const { return shape; }
    void SetShape(ColliderShape value);
    bool IsTrigger() const { return isTrigger; }
    void SetTrigger(bool value);
    Vec3 Center() const { return center; }
    void SetCenter(Vec3 value);
    /// Whole edges of a box.
    Vec3 Size() const { return size; }
    void SetSize(Vec3 value);
    /// Of a sphere or a capsule.
    float Radius() const { return radius; }
    void SetRadius(float value);
    /// Of a capsule, from end to end along its axis.
    float Height() const { return height; }
    void SetHeight(float value);
    float Bounciness() const { return bounciness; }
    void SetBounciness(float value);
    float Friction() const { return friction; }
    void SetFriction(float value);

    Bounds WorldBounds() const;
    Vec3 ClosestPoint(Vec3 point) const;
    /// The body that it belongs to, if any, and the object that hears of its contacts.
    Body* GetBody() const;
    Object& Owner() const;

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;

private:
    friend class Physics;
    friend struct Physics::Engine;
    ColliderShape shape = ColliderShape::Box;
    bool isTrigger = false;
    Vec3 center{0}, size{1};
    float radius = 0.5f, height = 2;
    int axis = 1;  // of a capsule
    float bounciness = 0, friction = 0.6f;
    struct Inner;
    std::unique_ptr<Inner> inner;
};

}  // namespace Corvane::Engine
