#include "game/menu/pieces/LayerStack.h"

namespace Corvane::KeldarFootball {

namespace {
const Register<LayerStack> kLayerStack;
}

void LayerStack::Show(int layer, bool atOnce) {
    shown = layer;
    for (size_t i = 0; i < layers.size(); ++i) {
        const bool isUp = int(i) == layer;
        layers[i]->catchesPointer = isUp;
        if (atOnce) layers[i]->alpha = isUp ? 1 : 0;
    }
    Update();
}

bool LayerStack::IsMoving() const {
    return std::ranges::any_of(layers, [](const Ref<Group>& layer) { return layer->alpha > 0 && layer->alpha < 1; });
}

void LayerStack::Update() {
    constexpr float kPerSecond = 5;
    for (size_t i = 0; i < layers.size(); ++i) {
        Group& layer = *layers[i];
        layer.alpha = MoveTowards(layer.alpha, int(i) == shown ? 1 : 0, kPerSecond * GetWorld().clock.RealDelta());
        layer.GetObject().Get<Canvas>()->SetEnabled(int(i) == shown || layer.alpha > 0);
    }
}

}  // namespace Corvane::KeldarFootball
