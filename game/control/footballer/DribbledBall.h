#pragma once

#include "engine/animation/Animator.h"
#include "game/pitch/contracts/AbstractController.h"

namespace Corvane::KeldarFootball {

/// Moves the point in front of a footballer's feet where his ball lies, before the ball is moved there: further ahead
/// the faster he runs, with a push at every step. While he runs, the ball is drawn slightly off that point, so that no
/// boot sinks into it.
class DribbledBall : public Component {
public:
    static void Describe(Type<DribbledBall>& type);
    void OnCreate() override;
    void LateStep() override;

private:
    Ref<AbstractController> controller;
    Ref<Animator> animator;
    Vec3 standing{0};  // local position of the point while he stands
};

}  // namespace Corvane::KeldarFootball
