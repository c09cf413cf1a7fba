#pragma once

#include "engine/physics/Physics.h"

namespace Corvane::Engine {

enum class BodyKind { Static, Kinematic, Dynamic };

/// Makes the colliders on its object and below one thing that moves. A kinematic body is moved by the game; a dynamic
/// one falls, is pushed and comes to rest.
class Body : public Component {
public:
    static void Describe(Type<Body>& type);
    Body();
    ~Body() override;

    BodyKind Kind() const { return kind; }
    void SetKind(BodyKind value);
    float Mass() const { return mass; }
    void SetMass(float value);
    float Drag() const { return drag; }
    void SetDrag(float value);
    float AngularDrag() const { return angularDrag; }
    void SetAngularDrag(float value);
    bool UsesGravity() const { return usesGravity; }
    void SetUsesGravity(bool value);
    /// 1 for each axis along, or around, which it may move, else 0.
    void SetFreeAxes(Vec3 along, Vec3 around);

    Vec3 Velocity() const;
    void SetVelocity(Vec3 value);
    Vec3 AngularVelocity() const;
    void SetAngularVelocity(Vec3 value);

    void AddImpulse(Vec3 impulse);
    void AddImpulse(Vec3 impulse, Vec3 worldPoint);
    void AddForce(Vec3 force);
    /// A blast from a point: full impulse there, none at the radius. It seems to come from `upward` units further below.
    void AddBlast(float impulse, Vec3 from, float radius, float upward = 0);

    bool IsAsleep() const;
    void Sleep();
    void Wake();

    /// Moves a kinematic body at the next fixed step: what lies on the path is met, like a ball that flies. Whoever sets
    /// the object's position puts the body there instead, and only the difference counts.
    void MoveTo(Vec3 position);
    void MoveTo(Vec3 position, Quat rotation);

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;

private:
    friend class Physics;
    friend struct Physics::Engine;
    BodyKind kind = BodyKind::Dynamic;
    float mass = 1, drag = 0, angularDrag = 0.05f;
    bool usesGravity = true;
    Vec3 freeAlong{1}, freeAround{1};
    struct Inner;
    std::unique_ptr<Inner> inner;
};

}  // namespace Corvane::Engine
