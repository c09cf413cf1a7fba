#pragma once

#include "engine/device/Input.h"
#include "game/foundation/widgets/NoticeDelay.h"
#include "game/foundation/windows/GameWindow.h"

namespace Corvane::KeldarFootball {

/// Lets keyboard and gamepad operate a window's buttons. The stick moves from one button to the next, and Pass, Enter
/// or Space presses it. Only buttons that could be touched can be reached. Until the player can have noticed the
/// window, keys press nothing, and neither do touches within `guarded`.
///
///     "ButtonKeys": { "first": ["Buttons/Right/Button"], "ring": "ChoiceRing", "guarded": "Safe" }
class ButtonKeys : public Component {
public:
    static void Describe(Type<ButtonKeys>& type);
    static bool IsConfirmPressed(const Input& input);
    void Update() override;

private:
    bool IsReachable(const Button& button) const;
    Button* TargetButton() const;
    void MoveSelection(Vec2 direction);
    void Select(Button* button);

    std::vector<Ref<Button>> first;  ///< while no button is chosen, the first of these that is available is pressed
    Ref<Group> guarded;              ///< null for screens that the player has opened
    Ref<Object> ring;                ///< surrounds the chosen button; null if there is no choice
    Ref<Button> selected;
    NoticeDelay noticeDelay;
    bool wasHidden = true, wasStickPushed = false;
};

}  // namespace Corvane::KeldarFootball
