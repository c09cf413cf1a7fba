#pragma once

#include "engine/draw/Effects.h"
#include "engine/physics/Collider.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// On a thing below a zone, with a collider and a body of its own: whoever touches that has entered the zone. So a zone
/// can have several shapes, and some that move.
class ChildTrigger : public Component, public ContactListener {
public:
    static void Describe(Type<ChildTrigger>&) {}
    void OnTriggerEnter(const Contact& contact) override;
    void OnTriggerExit(const Contact& contact) override;
};

/// Puffs where the ball, a goal frame or another prop hits the thing it stands on.
class CollisionParticles : public Component, public ContactListener {
public:
    static void Describe(Type<CollisionParticles>& type);
    void PlayAt(Vec3 point);
    void OnCollisionEnter(const Contact& contact) override;

private:
    Ref<Emitter> ps;
};

}  // namespace Corvane::KeldarFootball
