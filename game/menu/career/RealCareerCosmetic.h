#pragma once

#include "engine/ui/Widgets.h"
#include "game/menu/career/RealCareerPopupUI.h"
#include "game/modes/career/RealCareerCosmetics.h"

namespace Corvane::KeldarFootball {

/// The picture of a cosmetic item. Falls back to the picture of its kit or, if the item isn't a kit, to the club's
/// badge.
Asset<Picture> PictureOf(const RealCareerCosmeticDefinition& item);

/// A tile in the list of cosmetic items for the player's career club.
class RealCareerCosmetic final : public Component {
public:
    static void Describe(Type<RealCareerCosmetic>& type);
    /// Sets the item to show. `isInHomeKitList` is false only in the list of away kits.
    void Setup(const RealCareerCosmeticDefinition& item, bool isInHomeKitList);
    const RealCareerCosmeticDefinition& Def() const { return *def; }

    Event<RealCareerCosmetic&> TileClicked;    ///< raised when the tile is tapped
    Event<RealCareerCosmetic&> ButtonClicked;  ///< raised when the tile's button is tapped

private:
    void OnTileClicked() { TileClicked.Raise(*this); }
    void OnButtonClicked() { ButtonClicked.Raise(*this); }

    const RealCareerCosmeticDefinition* def = nullptr;
    Ref<Image> picture;
    Ref<Object> lock, homeAwayLabel;
    Ref<Panel> button;
    Ref<Text> label, price;  ///< of the button, which shows one of them
};

/// A dialog for buying an item. If the item is locked, the dialog shows how to unlock it.
class RealCareerBuyUI final : public RealCareerPopupUI {
public:
    static void Describe(Type<RealCareerBuyUI>& type);
    enum Option { kNo, kBuy };
    void SetItem(const RealCareerCosmeticDefinition& item);
    const RealCareerCosmeticDefinition& Item() const { return *item; }

private:
    const RealCareerCosmeticDefinition* item = nullptr;
    Ref<Image> picture;
    Ref<Text> title, name, price, condition;
    Ref<Object> backButton, buyButton;
};

}  // namespace Corvane::KeldarFootball
