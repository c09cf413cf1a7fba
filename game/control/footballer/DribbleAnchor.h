#pragma once

#include "engine/animation/Animator.h"
#include "game/pitch/contracts/AbstractController.h"

namespace Corvane::KeldarFootball {

/// Moves the anchor that holds the ball in front of a footballer's feet. The faster he runs, the further ahead the
/// anchor is, and it moves forward with every step. While he runs, the ball is drawn slightly away from the anchor so
/// that his boots don't clip through it.
class DribbleAnchor : public Component {
public:
    static void Describe(Type<DribbleAnchor>& type);
    void OnCreate() override;
    void LateUpdate() override;

private:
    Ref<AbstractController> controller;
    Ref<Animator> animator;
    Vec3 restPosition{0};  // the anchor's local position when the footballer is standing still
};

}  // namespace Corvane::KeldarFootball
