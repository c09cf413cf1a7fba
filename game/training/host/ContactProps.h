#pragma once

#include "engine/draw/Effects.h"
#include "engine/physics/Collider.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Forwards the trigger events of a child object to its parent zone, so that a zone can consist of several colliders or
/// have a moving collider. The child needs its own collider and body.
class ChildTrigger : public Component, public ContactListener {
public:
    static void Describe(Type<ChildTrigger>&) {}
    void OnTriggerEnter(const Contact& contact) override;
    void OnTriggerExit(const Contact& contact) override;
};

/// Plays a particle effect where the ball, a goal frame or another prop hits this object.
class CollisionParticles : public Component, public ContactListener {
public:
    static void Describe(Type<CollisionParticles>& type);
    void PlayAt(Vec3 point);
    void OnCollisionEnter(const Contact& contact) override;

private:
    Ref<Emitter> ps;
};

}  // namespace Corvane::KeldarFootball
