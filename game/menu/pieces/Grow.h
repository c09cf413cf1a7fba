#pragma once

#include "engine/ui/Canvas.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// A linear animation of scale and alpha, each from x to y.
struct Growth {
    Vec2 scale{1}, alpha{1};
    float seconds = 0.2f;
};
/// The animation of a speech bubble that appears.
inline constexpr Growth kBubbleComes{.scale = {0.94f, 1}, .alpha = {0, 1}};

/// Animates an object's scale and the alpha of its group.
inline Routine Grow(Ref<Object> what, Growth how) {
    for (float share = 0; what; share = Clamp01(share + World::Get().clock.Delta() / how.seconds)) {
        what->SetLocalScale({Vec2(Lerp(how.scale.x, how.scale.y, share)), 1});
        if (auto* group = what->Get<Group>()) group->alpha = Lerp(how.alpha.x, how.alpha.y, share);
        if (share == 1) co_return;
        co_await NextFrame();
    }
}

}  // namespace Corvane::KeldarFootball
