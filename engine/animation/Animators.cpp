#include "engine/animation/Animators.h"

#include "engine/animation/Animator.h"

namespace Corvane::Engine {

Animators::Animators(World& world) : world(world) {
    world.AddCallback(Phase::Animators, [this] { Step(); });
}

void Animators::Add(Animator& animator) {
    activeAnimators.insert(
        std::ranges::upper_bound(activeAnimators, animator.creationOrder, {}, &Animator::creationOrder), &animator);
}

void Animators::Step() {
    animatorsToUpdate = activeAnimators;  // copied because listeners may enable or disable animators
    for (Animator* animator : animatorsToUpdate) {
        if (animator->IsActive() && world.ShouldUpdate(animator->GetObject()))
            animator->Advance(animator->usesRealTime ? world.clock.RealDeltaTime() : world.clock.DeltaTime());
    }
}

}  // namespace Corvane::Engine
