#pragma once

#include "engine/ui/Widgets.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Shows one of several layers of a screen and fades out the others. Each layer has a Canvas and a Group.
class LayerStack : public Component {
public:
    static void Describe(Type<LayerStack>& type) { type.Fields<&LayerStack::layers>(); }
    void Show(int layer, bool atOnce = false);
    int Shown() const { return shown; }
    bool IsMoving() const;
    /// True until a new layer accepts touches. Until then, a tap on the button that opened it is part of a double tap.
    bool IsNew() const;
    void Update() override;

private:
    std::vector<Ref<Group>> layers;
    int shown = 0;
    float age = 0;  ///< seconds since the layer was shown
};

}  // namespace Corvane::KeldarFootball
