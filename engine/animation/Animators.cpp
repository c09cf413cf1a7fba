#include "engine/animation/Animators.h"

#include "engine/animation/Animator.h"

namespace Corvane::Engine {

Animators::Animators(World& world) : world(world) {
    world.AddCallback(Phase::Animators, [this] { Step(); });
}

void Animators::Add(Animator& animator) {
    active.insert(std::ranges::upper_bound(active, animator.creationOrder, {}, &Animator::creationOrder), &animator);
}

void Animators::Step() {
    stepping = active;  // copied because listeners may enable or disable animators
    for (Animator* animator : stepping) {
        if (animator->IsActive() && world.IsUpdated(animator->GetObject()))
            animator->Advance(animator->usesRealTime ? world.clock.RealDelta() : world.clock.Delta());
    }
}

}  // namespace Corvane::Engine
