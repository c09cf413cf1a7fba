#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::Engine {
class Model;
}

namespace Corvane::KeldarFootball {

class BallController;

/// A soft shadow on the grass below an object. It fades as the object rises.
class BlobShadow : public Component {
public:
    static void Describe(Type<BlobShadow>& type);
    void OnCreate() override;

protected:
    /// Moves the shadow to the ground below `position`, and updates its opacity for that height. Does nothing if the
    /// shadow is already there, unless `force` is true.
    void MoveBelow(Vec3 position, bool force = false);
    Ref<Model> shadowModel;
    float baseAlpha = 1;

private:
    float maxHeight = 15;  // height of the object from which the opacity stays at minAlpha
    float minAlpha = 0.25f;
    float defaultY = 0.01f;
    Vec3 lastPosition{0, -1, 0};
};

/// The ball's shadow. Hidden while a footballer has the ball, unless `showIfOwnerByPlayer` is true.
class FollowShadowBall : public BlobShadow {
public:
    static void Describe(Type<FollowShadowBall>& type);
    void LateUpdate() override;

private:
    Ref<BallController> ball;
    bool showIfOwnerByPlayer = true;
};

}  // namespace Corvane::KeldarFootball
