#pragma once

#include "engine/ui/Widgets.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// A text field of a team editor, which is highlighted while the player types in it.
class InputFieldCustom : public TextField {
public:
    static void Describe(Engine::Type<InputFieldCustom>& type);
    /// Raised when the player starts typing.
    Event<> clicked;
    /// Highlights the field, with a separate colour for the captain.
    void SetState(bool lit, bool captain) { isLit = lit, isCaptain = captain; }

    void OnPointerClick(const PointerEvent& event) override;
    void Update() override;

private:
    Ref<Graphic> light;
    bool isLit = false, isCaptain = false;
};

}  // namespace Corvane::KeldarFootball
