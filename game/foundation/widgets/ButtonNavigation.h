#pragma once

#include "engine/device/Input.h"
#include "game/foundation/widgets/InputDelay.h"
#include "game/foundation/windows/GameWindow.h"

namespace Corvane::KeldarFootball {

/// Lets the player use a window's buttons with a keyboard or gamepad. The stick moves the selection, and Pass, Enter or
/// Space presses the selected button. Buttons that can't be tapped are skipped. For a short time after the window
/// appears, key presses and touches within `delayedInputGroup` are ignored, so that the player doesn't press a button
/// by accident.
///
///     "ButtonNavigation": { "defaultButtons": ["Continue"], "selectionRing": "ChoiceRing",
///                           "delayedInputGroup": "Safe" }
class ButtonNavigation : public Component {
public:
    static void Describe(Type<ButtonNavigation>& type);
    static bool IsConfirmPressed(const Input& input);
    void Update() override;

private:
    bool IsClickable(const Button& button) const;
    Button* ButtonToPress() const;
    void MoveSelection(Vec2 direction);
    void SelectButton(Button* button);

    /// If no button is selected, a key press activates the first available button in this list.
    std::vector<Ref<Button>> defaultButtons;
    /// Ignores touches for a short time after the window appears; null if the player opened the window.
    Ref<Group> delayedInputGroup;
    Ref<Object> selectionRing;  ///< highlights the selected button; null if there is nothing to select
    Ref<Button> selectedButton;
    InputDelay inputDelay;
    bool wasWindowHidden = true, wasStickPushed = false;
};

}  // namespace Corvane::KeldarFootball
