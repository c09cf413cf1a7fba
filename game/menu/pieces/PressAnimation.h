#pragma once

#include "engine/scene/World.h"

namespace Corvane::KeldarFootball {

/// Shrinks a tile slightly while it is pressed. The tile's pivot must be in its middle.
class PressAnimation {
public:
    void SetPressed(bool value) { isPressed = value; }

    /// Call every frame.
    void Update(Object& tile) {
        constexpr float kSpeed = 10, kPressedScale = 0.95f;
        const float target = isPressed ? 1.0f : 0.0f;
        if (progress == target) return;
        progress = MoveTowards(progress, target, kSpeed * tile.GetWorld().clock.RealDeltaTime());
        const float scale = Lerp(1, kPressedScale, progress);
        tile.SetLocalScale({scale, scale, 1});
    }

    void Reset(Object& tile) {
        isPressed = false;
        progress = 0;
        tile.SetLocalScale(Vec3(1));
    }

private:
    bool isPressed = false;
    float progress = 0;  ///< 0 at the normal size, 1 at the smallest one
};

}  // namespace Corvane::KeldarFootball
