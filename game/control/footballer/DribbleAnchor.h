#pragma once

#include "engine/animation/Animator.h"
#include "game/pitch/contracts/AbstractController.h"

namespace Corvane::KeldarFootball {

/// Moves the point in front of a footballer's feet to which the ball is attached. The faster he runs, the further ahead
/// this point is. The ball is drawn at a slight offset from it, so that it doesn't intersect his boots.
class DribbleAnchor : public Component, private LazyTransform {
public:
    static void Describe(Type<DribbleAnchor>& type);
    void OnCreate() override;
    void LateUpdate() override;

private:
    /// The anchor's offset from its rest position.
    Vec3 RunningOffset() const;
    void Apply() override { GetObject().SetLocalPosition(restPosition + RunningOffset()); }

    Ref<AbstractController> controller;
    Ref<Animator> animator;
    Vec3 restPosition{0};  // the anchor's local position when the footballer is standing still
    float speed = 0;       // of the footballer, 0 to 1
    float stepTime = 0;    // in steps
};

}  // namespace Corvane::KeldarFootball
