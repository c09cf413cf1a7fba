#pragma once

#include "game/foundation/windows/PratciseBubble.h"

namespace Corvane::KeldarFootball {

/// Explains a button the first time it appears on a screen. Attach this component to a speech bubble. The bubble
/// doesn't block touches. It disappears after a few seconds, or when the button is pressed, covered or hidden:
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
    /// True if the button is visible and uncovered, the menu is idle, and no other hint is shown.
    bool CanShowHint() const;
    /// True if nothing covers the button, such as a dialog.
    bool IsButtonUncovered() const;
    void PointAtButton();

    Ref<Object> button;
    std::string text;
    std::string key;  ///< GameData key that is set once the hint was shown or the button pressed
    Ref<PratciseBubble> bubble;
    Ref<RunningRoutine> hintRoutine;
};

}  // namespace Corvane::KeldarFootball
