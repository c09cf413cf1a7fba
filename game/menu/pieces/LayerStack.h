#pragma once

#include "engine/ui/Widgets.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Shows one layer of a screen at a time, with a short cross-fade. Each layer has a Canvas and a Group.
class LayerStack : public Component {
public:
    static void Describe(Type<LayerStack>& type) { type.Fields<&LayerStack::layers>(); }
    void Show(int layer, bool isInstant = false);
    int ActiveLayer() const { return activeLayer; }
    bool IsFading() const;
    /// Whether the new layer still ignores touches, so that the second tap of a double tap can't press one of its
    /// buttons.
    bool IsIgnoringTouches() const;
    void Update() override;

private:
    std::vector<Ref<Group>> layers;
    int activeLayer = 0;
    float timeSinceChange = 0;  ///< in seconds
};

}  // namespace Corvane::KeldarFootball
