#pragma once

#include "game/foundation/windows/GameWindow.h"
#include "game/menu/shop/CosmeticProduct.h"

namespace Corvane::KeldarFootball {

/// A dialog that asks the player to confirm a purchase. Its buttons are ignored during the opening and closing
/// animations.
class ShopConfirmWindow final : public GameWindow {
public:
    static void Describe(Type<ShopConfirmWindow>& type);

    void SetupConfirm(CosmeticProduct& newProduct);
    void ButtonClicked(bool purchase);
    bool IsUp() const { return isUp; }
    bool IsAnimating() const { return isAnimating; }
    /// Raised when the player has confirmed the purchase and the dialog has closed.
    Event<CosmeticProduct&> Confirmed;

    // Called by the animation.
    void ShowEvent() { isAnimating = false; }
    void HideEvent();

private:
    Ref<Animator> animator;
    Ref<Text> title, subtitle, price;
    Ref<Image> background, logo;
    Ref<CosmeticProduct> product;
    bool isConfirmed = false, isAnimating = false, isUp = false;
};

}  // namespace Corvane::KeldarFootball
