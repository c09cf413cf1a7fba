#pragma once

#include "engine/device/Input.h"
#include "game/foundation/widgets/Noticed.h"
#include "game/foundation/windows/GameWindow.h"

namespace Corvane::KeldarFootball {

/// Lets keys and a gamepad use the buttons of a window: the stick goes from one to the next, and Pass, Enter or Space
/// presses it. They reach what a finger could touch, and nothing else. Until a person can have seen the window, nothing
/// is pressed: neither by a key nor, in `guarded`, by a finger.
///
///     "ButtonKeys": { "first": ["Buttons/Right/Button"], "ring": "ChoiceRing", "guarded": "Safe" }
class ButtonKeys : public Component {
public:
    static void Describe(Type<ButtonKeys>& type);
    static bool IsPress(const Input& input);
    void Update() override;

private:
    bool IsWithinReach(const Button& button) const;
    Button* Meant() const;
    void GoTowards(Vec2 direction);
    void Choose(Button* button);

    std::vector<Ref<Button>> first;  ///< before he has chosen one, the first of these that is there is pressed
    Ref<Group> guarded;              ///< none where a screen comes that he has asked for
    Ref<Object> ring;                ///< round the one that he has chosen; none where there is no choice
    Ref<Button> chosen;
    Noticed noticed;
    bool wasHidden = true, wasPushed = false;
};

}  // namespace Corvane::KeldarFootball
