#pragma once

#include "engine/draw/Models.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// An arrow on the grass that shows the player which way to go.
class HintArrow : public Component {
public:
    static void Describe(Type<HintArrow>& type) { type.Fields<&HintArrow::picture>(); }
    static constexpr float kShown = 0.5f, kDim = 0.15f;

    /// Sets the opacity immediately.
    void Show(float alpha = kShown);
    /// Fades to an opacity within a quarter of a second.
    void Fade(float alpha) { goal = alpha; }
    /// Places the arrow a quarter of the way from `from` to `to`, pointing at `to`.
    void PointFrom(Vec3 from, Vec3 to);

    void Update() override;

private:
    Ref<Model> picture;
    float shown = kShown, goal = kShown;
};

}  // namespace Corvane::KeldarFootball
