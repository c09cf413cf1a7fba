#include "game/training/host/ContactProps.h"

#include "game/pitch/contracts/PitchLayers.h"
#include "game/training/host/PratciseCheckpoint.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<ChildTrigger> kChildTrigger;
const ComponentRegistration<CollisionParticles> kCollisionParticles;
}  // namespace

void ChildTrigger::OnTriggerEnter(const Contact& contact) {
    if (auto* zone = GetObject().GetInParents<PratciseCheckpoint>()) zone->OnChildTriggerEnter(contact.otherCollider);
}
void ChildTrigger::OnTriggerExit(const Contact& contact) {
    if (auto* zone = GetObject().GetInParents<PratciseCheckpoint>()) zone->OnChildTriggerExit(contact.otherCollider);
}

void CollisionParticles::Describe(Type<CollisionParticles>& type) {
    type.Field("particles", &CollisionParticles::ps).MarkOptional();
}

void CollisionParticles::PlayAt(Vec3 point) {
    if (!ps) return;
    ps->GetObject().SetPosition(point);
    ps->Play();
}

void CollisionParticles::OnCollisionEnter(const Contact& contact) {
    static const int kLayers[] = {Layers::IndexOf(PitchLayers::Ball), Layers::IndexOf(PitchLayers::PratciseFluff),
                                  Layers::IndexOf(PitchLayers::GoalFrame)};
    if (std::ranges::count(kLayers, contact.otherCollider.GetObject().Layer())) PlayAt(contact.point);
}

}  // namespace Corvane::KeldarFootball
