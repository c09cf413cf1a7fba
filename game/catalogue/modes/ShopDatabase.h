#pragma once

#include "game/catalogue/TeamDefinition.h"
#include "game/foundation/basics/Database.h"

namespace Corvane::KeldarFootball {

/// The types of shop items. An ExclusiveKit is shown in the shop, but can only be won.
enum class CosmeticProductType { Kit, Energy, ExclusiveKit };

/// An item in the shop.
struct CosmeticDefinition {
    static void Describe(Type<CosmeticDefinition>& type);
    std::string name, cosmeticName;  ///< `cosmeticName` is displayed unless it is empty
    int id = 0;                      ///< unique within its list; matches and save files identify kits by it
    CosmeticProductType type = CosmeticProductType::Kit;
    Asset<Picture> bgSprite, shopSprite;  ///< unset for kits, which show their own image
    int price = 0;                        ///< in coins; 0: not for sale
    int amount = 0;                       ///< amount of energy in the item
    bool isNew = false;
    TeamJersey kit;

    const std::string& Name() const { return cosmeticName.empty() ? name : cosmeticName; }
    bool IsKit() const { return type != CosmeticProductType::Energy; }
};

/// All items of the shop. Lookups return the first match, or nullptr. Id 0 never matches.
struct ShopDatabase {
    static void Describe(Type<ShopDatabase>& type);
    std::vector<CosmeticDefinition> energy, cosmetics, exclusives;

    /// The shop's cosmetics, sorted by type, then by price.
    std::vector<const CosmeticDefinition*> Cosmetics() const;
    const CosmeticDefinition* GetCosmeticById(int id) const;
    const CosmeticDefinition* GetExclusiveById(int id) const;
    /// Finds a regular or an exclusive kit.
    const CosmeticDefinition* GetKitById(int id) const;
};
template <>
inline constexpr std::string_view DatabaseName<ShopDatabase> = "shopDatabase";

}  // namespace Corvane::KeldarFootball
