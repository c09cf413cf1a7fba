#include "game/menu/pieces/LayerStack.h"

namespace Corvane::KeldarFootball {

namespace {

const ComponentRegistration<LayerStack> kLayerStack;

/// The time in seconds during which a new layer ignores touches, so that the second tap of a double tap can't press one
/// of its buttons.
constexpr float kTouchDelay = 0.3f;

}  // namespace

void LayerStack::Show(int layer, bool isInstant) {
    if (activeLayer != layer) timeSinceChange = 0;
    if (isInstant) timeSinceChange = kTouchDelay;
    activeLayer = layer;
    for (size_t i = 0; isInstant && i < layers.size(); ++i) layers[i]->alpha = int(i) == layer ? 1 : 0;
    Update();
}

bool LayerStack::IsFading() const {
    return std::ranges::any_of(layers, [](const Ref<Group>& layer) { return layer->alpha > 0 && layer->alpha < 1; });
}

bool LayerStack::IsIgnoringTouches() const { return timeSinceChange < kTouchDelay; }

void LayerStack::Update() {
    constexpr float kFadeSpeed = 5;
    const float dt = GetWorld().clock.RealDeltaTime();
    timeSinceChange += dt;
    for (size_t i = 0; i < layers.size(); ++i) {
        Group& layer = *layers[i];
        layer.alpha = MoveTowards(layer.alpha, int(i) == activeLayer ? 1 : 0, kFadeSpeed * dt);
        layer.receivesPointerEvents = int(i) == activeLayer && !IsIgnoringTouches();
        layer.GetObject().Get<Canvas>()->SetEnabled(int(i) == activeLayer || layer.alpha > 0);
    }
}

}  // namespace Corvane::KeldarFootball
