#pragma once

#include "game/foundation/windows/PratciseBubble.h"

namespace Corvane::KeldarFootball {

/// Explains a button in a speech bubble the first time the button is visible. The bubble disappears after a few
/// seconds, or when the button is pressed, covered or hidden. Attach this component to the bubble:
///
///     { "name": "KitHint", "template": "dialogs/bubble", "Group": {},
///       "ButtonHint": { "bubble": ".", "button": "Kit", "text": "career_kit_info", "key": "kitHint" } }
class ButtonHint : public Component {
public:
    static void Describe(Type<ButtonHint>& type);
    void OnStart() override;
    void Update() override;

private:
    Routine ShowHint();
    /// Whether the button is visible and uncovered, the menu is idle, and no other hint is shown.
    bool CanShowHint() const;
    /// Whether the button isn't covered, for example by a dialog.
    bool IsButtonUncovered() const;
    void PointAtButton();

    Ref<Object> button;
    std::string textKey;
    std::string seenSaveKey;  ///< GameData key that is set once the hint was shown or the button pressed
    Ref<PratciseBubble> bubble;
    Ref<RunningRoutine> hintRoutine;
};

}  // namespace Corvane::KeldarFootball
