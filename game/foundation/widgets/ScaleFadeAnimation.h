#pragma once

#include "engine/ui/Canvas.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// A linear animation of an object's scale and opacity. Each range is stored as (start, end).
struct ScaleFadeAnimation {
    Vec2 scaleRange{1}, alphaRange{1};
    float duration = 0.2f;
};
/// Fades in a speech bubble.
inline constexpr ScaleFadeAnimation kBubbleFadeIn{.scaleRange = {0.94f, 1}, .alphaRange = {0, 1}};

/// Animates an object's scale, and the opacity of its Group if it has one.
inline Routine PlayScaleFadeAnimation(Ref<Object> object, ScaleFadeAnimation growth) {
    for (float progress = 0; object; progress = Clamp01(progress + World::Get().clock.DeltaTime() / growth.duration)) {
        object->SetLocalScale({Vec2(Lerp(growth.scaleRange.x, growth.scaleRange.y, progress)), 1});
        if (auto* group = object->Get<Group>()) group->alpha = Lerp(growth.alphaRange.x, growth.alphaRange.y, progress);
        if (progress == 1) co_return;
        co_await NextFrame();
    }
}

}  // namespace Corvane::KeldarFootball
