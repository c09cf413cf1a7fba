#pragma once

#include <vector>

#include "engine/scene/World.h"

namespace Corvane::Engine {

class Animator;

/// Updates all active animators every frame, in order of creation.
class Animators {
public:
    explicit Animators(World& world);

    int64_t NextCreationOrder() { return ++lastCreationOrder; }
    void Add(Animator& animator);
    void Remove(Animator& animator) { std::erase(activeAnimators, &animator); }

private:
    void Step();

    World& world;
    std::vector<Animator*> activeAnimators, animatorsToUpdate;
    int64_t lastCreationOrder = 0;
};

}  // namespace Corvane::Engine
