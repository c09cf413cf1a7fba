#pragma once

#include "engine/animation/Animator.h"
#include "game/pitch/contracts/AbstractController.h"

namespace Corvane::KeldarFootball {

/// Where the ball lies in front of a footballer's feet: further ahead the faster he runs, and pushed on at every step.
class DribbledBall : public Component {
public:
    static void Describe(Type<DribbledBall>& type);
    void OnCreate() override;
    void LateStep() override;

private:
    Ref<AbstractController> controller;
    Ref<Animator> animator;
    Vec3 standing{0};
};

}  // namespace Corvane::KeldarFootball
