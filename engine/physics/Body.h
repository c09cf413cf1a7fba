#pragma once

#include "engine/physics/Physics.h"

namespace Corvane::Engine {

class RigidBody;

enum class BodyKind { Static, Kinematic, Dynamic };

/// A physics body that consists of the colliders on its object and all descendants. Kinematic bodies are moved by game
/// code, dynamic bodies by gravity, impulses and collisions.
class Body : public Component {
public:
    static void Describe(Type<Body>& type);
    Body();
    ~Body() override;

    BodyKind Kind() const { return kind; }
    /// Makes the body static, kinematic or dynamic. A body that becomes dynamic is awake and keeps its velocity.
    void SetKind(BodyKind value);
    float Mass() const { return mass; }
    void SetMass(float value) { Set(mass, std::max(value, 1e-3f)); }
    /// Linear damping, per second. Each physics step multiplies the velocity by 1 - drag * (step length in seconds).
    float Drag() const { return drag; }
    void SetDrag(float value) { Set(drag, value); }
    float AngularDrag() const { return angularDrag; }
    void SetAngularDrag(float value) { Set(angularDrag, value); }
    bool IsGravityEnabled() const { return isGravityEnabled; }
    void SetGravityEnabled(bool value) { Set(isGravityEnabled, value); }
    /// Sets the world axes along which the body can move and around which it can rotate (1 = free, 0 = locked).
    void SetFreeAxes(Vec3 movement, Vec3 rotation);

    Vec3 Velocity() const;
    void SetVelocity(Vec3 value);
    /// The angular velocity in radians per second.
    Vec3 AngularVelocity() const;
    void SetAngularVelocity(Vec3 value);

    // Adds an impulse and wakes the body. Has no effect on static and kinematic bodies.
    void AddImpulse(Vec3 impulse);
    void AddImpulse(Vec3 impulse, Vec3 worldPoint);
    /// Applies the impulse of an explosion, which is strongest at `origin` and falls to 0 at a distance of `radius`. A
    /// positive `upwardBias` adds an upward push, as if the explosion were that far below `origin`.
    void AddExplosionImpulse(float impulse, Vec3 origin, float radius, float upwardBias = 0);

    /// Whether the body is at rest. Static and kinematic bodies count as asleep while their velocity is 0.
    bool IsAsleep() const;
    void Wake();

    /// Moves a kinematic body to `position` in the next fixed step, and detects contacts along the way. To teleport the
    /// body instead, set the object's position.
    void MoveTo(Vec3 position);

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;

private:
    friend class Broadphase;
    friend class Physics;
    friend class RigidBody;
    friend class BulletSimulation;

    struct PendingMove {
        Vec3 targetPosition;
        Vec3 startPosition;  // the object's local position when MoveTo was called
    };
    template <class T>
    void Set(T& field, T value) {
        if (std::exchange(field, value) != value) ApplySettings();
    }
    void ApplySettings();
    /// Performs the pending MoveTo. Returns false if there is none, or if it was cancelled.
    bool ApplyMove(uint32_t stepNumber, float seconds);
    Physics& GetPhysics() const { return GetWorld().GetService<Physics>(); }

    BodyKind kind = BodyKind::Dynamic;
    float mass = 1, drag = 0, angularDrag = 0.05f;
    bool isGravityEnabled = true;
    Vec3 movementAxes{1}, rotationAxes{1};
    Vec3 velocity{0}, angularVelocity{0};  // only used while there is no rigid body
    std::optional<PendingMove> pendingMove;
    uint32_t lastMoveStep = 0;             // the last physics step that moved the body
    std::unique_ptr<RigidBody> rigidBody;  // only exists for active dynamic bodies
};

}  // namespace Corvane::Engine
