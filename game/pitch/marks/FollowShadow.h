#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::Engine {
class Model;
}

namespace Corvane::KeldarFootball {

class BallController;

/// A soft shadow on the grass below an object. It fades as the object rises.
class FollowShadow : public Component {
public:
    static void Describe(Type<FollowShadow>& type);
    void OnCreate() override;

protected:
    /// Moves the shadow below a position and updates its opacity. Skips this if the point on the ground is unchanged,
    /// unless `force` is true.
    void MoveBelow(Vec3 position, bool force = false);
    Ref<Model> shadowModel;
    float baseAlpha = 1;

private:
    float maxHeight = 15;  // height of the object from which the opacity stays at minAlpha
    float minAlpha = 0.25f;
    float defaultY = 0.01f;
    Vec3 lastPosition{0, -1, 0};
};

/// The ball's shadow. It can be hidden while a footballer has the ball.
class FollowShadowBall : public FollowShadow {
public:
    static void Describe(Type<FollowShadowBall>& type);
    void LateUpdate() override;

private:
    Ref<BallController> ball;
    bool showIfOwnerByPlayer = true;
};

}  // namespace Corvane::KeldarFootball
