#pragma once

#include "engine/animation/Animator.h"
#include "engine/ui/Widgets.h"
#include "game/catalogue/modes/ShopDatabase.h"

namespace Corvane::KeldarFootball {

/// The item's shop picture or, if it has none, the picture of its kit.
Asset<Picture> PictureOf(const CosmeticDefinition& item);
/// The item's title: the name of a kit, such as "Clover", or an amount of energy.
std::string TitleOf(const CosmeticDefinition& item);

/// A product in the shop: an energy pack, a kit for sale, or an exclusive kit that can only be won.
class CosmeticProduct final : public Component {
public:
    static void Describe(Type<CosmeticProduct>& type);

    /// Displays an item. Call this whenever the shop opens, because the player may have received the item since.
    void Init(const CosmeticDefinition& item, bool isPurchased);
    void SetState(bool isPurchased);
    void PlayPurchasedAnimation() { animator->SetTrigger("buy"); }
    /// Unloads the picture until Init is called again.
    void UnloadSprite() { productLogo->SetSprite(Asset<Picture>()); }

    const CosmeticDefinition& Def() const { return *def; }
    Event<CosmeticProduct&> Clicked;  ///< raised when the player taps the price

    void OnCreate() override { animator = GetObject().Get<Animator>(); }

private:
    void Click() { Clicked.Raise(*this); }

    const CosmeticDefinition* def = nullptr;
    Ref<Animator> animator;
    Ref<Text> title, descText, exclusiveText, buttonText, flairText;
    Ref<Image> productBg, productLogo;
    Ref<Object> button, purchasedPanel, flair;
};

}  // namespace Corvane::KeldarFootball
