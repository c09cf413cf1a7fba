#pragma once

#include "engine/physics/Physics.h"

namespace Corvane::Engine {

struct ColliderProxy;

enum class ColliderShape { Box, Sphere, Capsule };

/// A collision shape. It is either solid, or a trigger that only detects contacts. A collider belongs to the nearest
/// Body on its object or an ancestor, and is static if there is none.
class Collider : public Component {
public:
    static void Describe(Type<Collider>& type);
    Collider();
    ~Collider() override;

    ColliderShape Shape() const { return shape; }
    void SetShape(ColliderShape value) { Set(shape, value); }
    bool IsTrigger() const { return isTrigger; }
    void SetTrigger(bool value);
    Vec3 Center() const { return center; }
    void SetCenter(Vec3 value) { Set(center, value); }
    /// The full edge lengths of a box.
    Vec3 Size() const { return size; }
    void SetSize(Vec3 value) { Set(size, value); }
    /// The radius of a sphere or capsule.
    float Radius() const { return radius; }
    void SetRadius(float value) { Set(radius, value); }
    /// The length of a capsule from end to end, along the axis set by SetHeightAxis (0 = x, 1 = y, 2 = z).
    float Height() const { return height; }
    void SetHeight(float value) { Set(height, value); }
    int HeightAxis() const { return heightAxis; }
    void SetHeightAxis(int value) { Set(heightAxis, std::clamp(value, 0, 2)); }
    /// The coefficient of restitution, from 0 (no bounce) to 1. A contact uses the higher bounciness of the two
    /// colliders, and the geometric mean of their friction.
    float Bounciness() const { return bounciness; }
    void SetBounciness(float value) { Set(bounciness, value); }
    float Friction() const { return friction; }
    void SetFriction(float value) { Set(friction, value); }

    Bounds WorldBounds() const;
    /// The closest point on the collider, or `point` itself if it is inside.
    Vec3 ClosestPoint(Vec3 point) const;
    /// The body that this collider belongs to, or nullptr.
    Body* GetBody() const;
    Object& BodyOrOwnObject() const;

    void OnEnable() override;
    void OnDisable() override;

private:
    friend class Broadphase;
    template <class T>
    void Set(T& field, T value) {
        if (std::exchange(field, value) != value) OnShapeChanged();
    }
    void OnShapeChanged();

    ColliderShape shape = ColliderShape::Box;
    bool isTrigger = false;
    Vec3 center{0}, size{1};
    float radius = 0.5f, height = 2;
    int heightAxis = 1;
    float bounciness = 0, friction = 0.6f;
    std::unique_ptr<ColliderProxy> proxy;
};

}  // namespace Corvane::Engine
