#pragma once

#include "engine/physics/Physics.h"

namespace Corvane::Engine {

class RigidBody;

enum class BodyKind { Static, Kinematic, Dynamic };

/// Combines the colliders on its object and below it into one body. A kinematic body is moved by game code, a dynamic
/// one by gravity, impulses and collisions.
class Body : public Component {
public:
    static void Describe(Type<Body>& type);
    Body();
    ~Body() override;

    BodyKind Kind() const { return kind; }
    /// A body that becomes dynamic is awake, and keeps the velocity that was set while it wasn't.
    void SetKind(BodyKind value);
    float Mass() const { return mass; }
    void SetMass(float value) { Set(mass, std::max(value, 1e-3f)); }
    /// Each fixed step multiplies the velocity by 1 - drag * step length in seconds.
    float Drag() const { return drag; }
    void SetDrag(float value) { Set(drag, value); }
    float AngularDrag() const { return angularDrag; }
    void SetAngularDrag(float value) { Set(angularDrag, value); }
    bool UsesGravity() const { return usesGravity; }
    void SetUsesGravity(bool value) { Set(usesGravity, value); }
    /// 1 for each world axis along which, or around which, the body can move; otherwise 0.
    void SetFreeAxes(Vec3 along, Vec3 around);

    Vec3 Velocity() const;
    void SetVelocity(Vec3 value);
    /// In radians per second.
    Vec3 AngularVelocity() const;
    void SetAngularVelocity(Vec3 value);

    // Impulses wake the body. They only affect dynamic bodies.
    void AddImpulse(Vec3 impulse);
    void AddImpulse(Vec3 impulse, Vec3 worldPoint);
    /// The impulse of an explosion: full at `from`, 0 at a distance of `radius`. It pushes as if the explosion were
    /// `upward` units lower.
    void AddExplosionImpulse(float impulse, Vec3 from, float radius, float upward = 0);

    /// True if the body is at rest. Static and kinematic bodies count as asleep while they aren't moving.
    bool IsAsleep() const;
    void Wake();

    /// Moves a kinematic body in the next fixed step, with contacts along the whole path. Setting the object's position
    /// instead teleports the body, with contacts only at the new position, and cancels MoveTo.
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
    /// Carries out the last call of MoveTo. Returns false if there was none.
    bool ApplyMove(uint32_t step, float seconds);
    Physics& GetPhysics() const { return GetWorld().GetService<Physics>(); }

    BodyKind kind = BodyKind::Dynamic;
    float mass = 1, drag = 0, angularDrag = 0.05f;
    bool usesGravity = true;
    Vec3 freeAlong{1}, freeAround{1};
    Vec3 velocity{0}, angularVelocity{0};  // while there is no rigid body
    std::optional<PendingMove> pendingMove;
    uint32_t lastMoveStep = 0;             // the last physics step that moved it
    std::unique_ptr<RigidBody> rigidBody;  // only for active dynamic bodies
};

}  // namespace Corvane::Engine
