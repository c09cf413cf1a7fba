#pragma once

#include "game/catalogue/modes/ShopDatabase.h"
#include "game/foundation/windows/GameWindow.h"

namespace Corvane::KeldarFootball {

/// A dialog that shows a kit the player has won. Its button is ignored during the opening and closing animations.
class DailyQuestsConfirmWindow final : public GameWindow {
public:
    static void Describe(Type<DailyQuestsConfirmWindow>& type);

    void SetupConfirm(const CosmeticDefinition& kit);
    void ButtonClicked();
    bool IsUp() const { return isUp; }
    bool IsAnimating() const { return isAnimating; }

    // Called by the animation.
    void ShowEvent() { isAnimating = false; }
    void HideEvent();

private:
    Ref<Animator> animator;
    Ref<Text> title;
    Ref<Image> logo;
    Ref<Object> confetti;
    bool isAnimating = false, isUp = false;
};

}  // namespace Corvane::KeldarFootball
