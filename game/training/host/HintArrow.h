#pragma once

#include "engine/draw/Models.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// An arrow on the grass that shows the player which way to go.
class HintArrow : public Component {
public:
    static void Describe(Type<HintArrow>& type) { type.Fields<&HintArrow::arrowModel>(); }
    static constexpr float kDefaultAlpha = 0.5f, kDimAlpha = 0.15f;

    /// Sets the opacity immediately.
    void Show(float alpha = kDefaultAlpha);
    /// Fades to an opacity within a quarter of a second.
    void FadeTo(float alpha) { targetAlpha = alpha; }
    /// Places the arrow a quarter of the way from `from` to `to`, pointing at `to`.
    void PlaceBetween(Vec3 from, Vec3 to);

    void Update() override;

private:
    Ref<Model> arrowModel;
    float currentAlpha = kDefaultAlpha, targetAlpha = kDefaultAlpha;
};

}  // namespace Corvane::KeldarFootball
