#include "game/menu/pieces/LayerStack.h"

namespace Corvane::KeldarFootball {

namespace {

const Register<LayerStack> kLayerStack;

/// Seconds until a new layer accepts touches, so that the second tap of a double tap doesn't hit it.
constexpr float kTakesTouchesAfter = 0.3f;

}  // namespace

void LayerStack::Show(int layer, bool atOnce) {
    if (shown != layer) age = 0;
    if (atOnce) age = kTakesTouchesAfter;
    shown = layer;
    for (size_t i = 0; atOnce && i < layers.size(); ++i) layers[i]->alpha = int(i) == layer ? 1 : 0;
    Update();
}

bool LayerStack::IsMoving() const {
    return std::ranges::any_of(layers, [](const Ref<Group>& layer) { return layer->alpha > 0 && layer->alpha < 1; });
}

bool LayerStack::IsNew() const { return age < kTakesTouchesAfter; }

void LayerStack::Update() {
    constexpr float kPerSecond = 5;
    const float passed = GetWorld().clock.RealDelta();
    age += passed;
    for (size_t i = 0; i < layers.size(); ++i) {
        Group& layer = *layers[i];
        layer.alpha = MoveTowards(layer.alpha, int(i) == shown ? 1 : 0, kPerSecond * passed);
        layer.catchesPointer = int(i) == shown && !IsNew();
        layer.GetObject().Get<Canvas>()->SetEnabled(int(i) == shown || layer.alpha > 0);
    }
}

}  // namespace Corvane::KeldarFootball
