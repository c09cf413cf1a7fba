#pragma once

#include "engine/ui/Widgets.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// A field of a team that is edited. It shines while somebody writes in it, and when its row is lit.
class InputFieldCustom : public TextField {
public:
    static void Describe(Engine::Type<InputFieldCustom>& type);
    /// Somebody begins to write.
    Event<> clicked;
    /// The captain's fields shine in a colour of their own.
    void SetState(bool lit, bool captain) { isLit = lit, isCaptain = captain; }

    void OnPointerClick(const PointerEvent& event) override;
    void Update() override;

private:
    Ref<Graphic> light;
    bool isLit = false, isCaptain = false;
};

}  // namespace Corvane::KeldarFootball
