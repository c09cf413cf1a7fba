#pragma once

#include "engine/ui/Widgets.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// A text field of a team editor, which is highlighted while the player types in it.
class InputFieldCustom : public TextField {
public:
    static void Describe(Engine::Type<InputFieldCustom>& type);
    /// Raised when the player taps the field to edit it.
    Event<> Clicked;
    /// Turns the highlight on or off. If `captain` is true, the highlight has the colour of the captain's row.
    void SetState(bool lit, bool captain) { isLit = lit, isCaptain = captain; }

    void OnPointerClick(const PointerEvent& event) override;
    void Update() override;

private:
    Ref<Graphic> light;
    bool isLit = false, isCaptain = false;
};

}  // namespace Corvane::KeldarFootball
