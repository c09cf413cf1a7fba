#pragma once

#include "engine/animation/Animator.h"
#include "engine/ui/Widgets.h"
#include "game/catalogue/modes/ShopDatabase.h"

namespace Corvane::KeldarFootball {

/// The image of an item in the shop. If the item has none, the image of its kit. Empty for an energy pack without an
/// image.
Asset<Picture> PictureOf(const CosmeticDefinition& item);
/// The title of an item in the shop, such as "Clover". For an energy pack, the amount of energy.
std::string TitleOf(const CosmeticDefinition& item);

/// A tile in the shop: an energy pack, a kit for sale, or a kit that can only be won. Its animator has the trigger
/// "buy".
class CosmeticProduct final : public Component {
public:
    static void Describe(Type<CosmeticProduct>& type);

    /// Shows an item. Call this whenever the shop opens, because the player may own the item by then.
    void Init(const CosmeticDefinition& item, bool isPurchased);
    void SetState(bool isPurchased);
    void PlayPurchasedAnimation() { animator->SetTrigger("buy"); }
    /// Unloads the picture until the next call to Init.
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
    Ref<Object> button, purchased, flair;
};

}  // namespace Corvane::KeldarFootball
