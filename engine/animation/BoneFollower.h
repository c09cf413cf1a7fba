#pragma once

#include "engine/animation/Skeleton.h"
#include "engine/scene/Component.h"

namespace Corvane::Engine {

class Animator;

/// Attaches its object to a bone of the nearest animator among its ancestors, e.g. a collider to a foot.
class BoneFollower : public Component, public LazyTransform {
public:
    static void Describe(Type<BoneFollower>& type);
    Bone bone = Bone::Head;
    Vec3 offset{0};  ///< in bone space

    void OnEnable() override;
    void OnDisable() override;
    void UpdateTransform();
    void Apply() override;

private:
    Ref<Animator> animator;
};

}  // namespace Corvane::Engine
