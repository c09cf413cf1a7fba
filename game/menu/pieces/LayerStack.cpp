#include "game/menu/pieces/LayerStack.h"

namespace Corvane::KeldarFootball {

namespace {

const Register<LayerStack> kLayerStack;

/// Seconds until a new layer accepts touches, so that the second tap of a double tap doesn't hit it.
constexpr float kTouchDelay = 0.3f;

}  // namespace

void LayerStack::Show(int layer, bool isInstant) {
    if (shown != layer) age = 0;
    if (isInstant) age = kTouchDelay;
    shown = layer;
    for (size_t i = 0; isInstant && i < layers.size(); ++i) layers[i]->alpha = int(i) == layer ? 1 : 0;
    Update();
}

bool LayerStack::IsMoving() const {
    return std::ranges::any_of(layers, [](const Ref<Group>& layer) { return layer->alpha > 0 && layer->alpha < 1; });
}

bool LayerStack::IsNew() const { return age < kTouchDelay; }

void LayerStack::Update() {
    constexpr float kFadeSpeed = 5;
    const float dt = GetWorld().clock.RealDelta();
    age += dt;
    for (size_t i = 0; i < layers.size(); ++i) {
        Group& layer = *layers[i];
        layer.alpha = MoveTowards(layer.alpha, int(i) == shown ? 1 : 0, kFadeSpeed * dt);
        layer.catchesPointer = int(i) == shown && !IsNew();
        layer.GetObject().Get<Canvas>()->SetEnabled(int(i) == shown || layer.alpha > 0);
    }
}

}  // namespace Corvane::KeldarFootball
