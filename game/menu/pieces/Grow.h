#pragma once

#include "engine/ui/Canvas.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// A linear animation of scale and alpha. In both vectors, x is the start value and y the end value.
struct Growth {
    Vec2 scale{1}, alpha{1};
    float seconds = 0.2f;
};
/// Fades in a speech bubble.
inline constexpr Growth kBubbleFadeIn{.scale = {0.94f, 1}, .alpha = {0, 1}};

/// Animates an object's scale and the alpha of its group.
inline Routine AnimateGrowth(Ref<Object> object, Growth growth) {
    for (float progress = 0; object; progress = Clamp01(progress + World::Get().clock.Delta() / growth.seconds)) {
        object->SetLocalScale({Vec2(Lerp(growth.scale.x, growth.scale.y, progress)), 1});
        if (auto* group = object->Get<Group>()) group->alpha = Lerp(growth.alpha.x, growth.alpha.y, progress);
        if (progress == 1) co_return;
        co_await NextFrame();
    }
}

}  // namespace Corvane::KeldarFootball
