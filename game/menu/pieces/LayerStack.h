#pragma once

#include "engine/ui/Widgets.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Of several layers of a screen one is up; the others fade. Each is a canvas with a Group beside it.
class LayerStack : public Component {
public:
    static void Describe(Type<LayerStack>& type) { type.Fields<&LayerStack::layers>(); }
    void Show(int layer, bool atOnce = false);
    int Shown() const { return shown; }
    bool IsMoving() const;
    /// True until a new layer takes touches. Who taps again what has shown or hidden it has made a double tap.
    bool IsNew() const;
    void Update() override;

private:
    std::vector<Ref<Group>> layers;
    int shown = 0;
    float age = 0;  ///< seconds since it came up
};

}  // namespace Corvane::KeldarFootball
