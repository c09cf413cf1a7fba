#pragma once

#include <vector>

#include "engine/scene/World.h"

namespace Corvane::Engine {

class Animator;

/// Runs all active animators once a frame, in the order in which they were created.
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
