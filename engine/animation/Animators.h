#pragma once

#include <vector>

#include "engine/scene/World.h"

namespace Corvane::Engine {

class Animator;

/// Updates all active animators every frame, in order of creation.
class Animators {
public:
    explicit Animators(World& world);

    int64_t NextOrder() { return ++created; }
    void Add(Animator& animator);
    void Remove(Animator& animator) { std::erase(active, &animator); }

private:
    void Step();

    World& world;
    std::vector<Animator*> active, stepping;
    int64_t created = 0;
};

}  // namespace Corvane::Engine
