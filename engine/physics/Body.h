#pragma once

#include "engine/physics/Physics.h"

namespace Corvane::Engine {

class RigidBody;

enum class BodyKind { Static, Kinematic, Dynamic };

/// Combines the colliders on its object and its descendants into one body. Kinematic bodies are moved by game code,
/// dynamic ones by gravity, impulses and collisions.
class Body : public Component {
public:
    static void Describe(Type<Body>& type);
    Body();
    ~Body() override;

    BodyKind Kind() const { return kind; }
    /// Changes the kind of the body. A body that becomes dynamic is awake and has the velocity that was set before.
    void SetKind(BodyKind value);
    float Mass() const { return mass; }
    void SetMass(float value) { Set(mass, std::max(value, 1e-3f)); }
    /// How quickly the body slows down. Each fixed step multiplies the velocity by 1 - drag * (step length in seconds).
    float Drag() const { return drag; }
    void SetDrag(float value) { Set(drag, value); }
    float AngularDrag() const { return angularDrag; }
    void SetAngularDrag(float value) { Set(angularDrag, value); }
    bool UsesGravity() const { return usesGravity; }
    void SetUsesGravity(bool value) { Set(usesGravity, value); }
    /// Sets the world axes along which the body can move, and around which it can rotate: 1 for a free axis, 0 for a
    /// locked one.
    void SetFreeAxes(Vec3 movement, Vec3 rotation);

    Vec3 Velocity() const;
    void SetVelocity(Vec3 value);
    /// The angular velocity in radians per second.
    Vec3 AngularVelocity() const;
    void SetAngularVelocity(Vec3 value);

    // Impulses only affect dynamic bodies, and wake them.
    void AddImpulse(Vec3 impulse);
    void AddImpulse(Vec3 impulse, Vec3 worldPoint);
    /// Applies the impulse of an explosion, which is strongest at `origin` and falls to 0 at a distance of `radius`.
    /// Its direction is computed as if the explosion were `depth` units lower.
    void AddExplosionImpulse(float impulse, Vec3 origin, float radius, float depth = 0);

    /// True if the body is at rest. Static and kinematic bodies count as asleep while they aren't moving.
    bool IsAsleep() const;
    void Wake();

    /// Moves a kinematic body in the next fixed step and detects contacts along the whole path. Setting the object's
    /// position instead cancels MoveTo and teleports the body, so contacts are only detected at the new position.
    void MoveTo(Vec3 position);

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;

private:
    friend class ColliderTable;
    friend class Physics;
    friend class RigidBody;
    friend class Solver;

    struct PendingMove {
        Vec3 position;
        Vec3 from;  // the object's local position when MoveTo was called
    };
    template <class T>
    void Set(T& field, T value) {
        if (std::exchange(field, value) != value) ApplySettings();
    }
    void ApplySettings();
    /// Applies the last call of MoveTo. Returns false if there was none, or if it was cancelled.
    bool ApplyMove(uint32_t step, float seconds);
    Physics& GetPhysics() const { return GetWorld().GetService<Physics>(); }

    BodyKind kind = BodyKind::Dynamic;
    float mass = 1, drag = 0, angularDrag = 0.05f;
    bool usesGravity = true;
    Vec3 movementAxes{1}, rotationAxes{1};
    Vec3 velocity{0}, angularVelocity{0};  // only used while there is no rigid body
    std::optional<PendingMove> pendingMove;
    uint32_t lastMoveStep = 0;             // the last physics step that moved the body
    std::unique_ptr<RigidBody> rigidBody;  // only exists for active dynamic bodies
};

}  // namespace Corvane::Engine
