#pragma once

#include "game/catalogue/LazyPicture.h"
#include "game/catalogue/TeamDefinition.h"
#include "game/foundation/basics/Database.h"

namespace Corvane::KeldarFootball {

/// The types of cosmetic items. Save files contain the numeric values, so they must not change.
enum class RealCareerCosmeticDefinitionType { None, Logos, Balls, PlayerKits, GoalieKits, Gloves, Boots };

/// A cosmetic item for the player's club in the league career. Logo 1 and kits 1 and 2 are the club's original ones.
struct RealCareerCosmeticDefinition {
    static void Describe(Type<RealCareerCosmeticDefinition>& type);
    std::string name;
    int id = 0;            ///< unique within its list
    int price = 0;         ///< in coins
    int leagueUnlock = 0;  ///< lowest league in which the item is for sale; 0: all leagues
    RealCareerCosmeticDefinitionType type = RealCareerCosmeticDefinitionType::None;
    bool useDefault = false;       ///< owned by everyone
    bool fromShop = false;         ///< also owned by players who have kit `shopId` from the shop
    bool fromDailyQuests = false;  ///< not for sale, can only be won
    int shopId = 0;
    LazyPicture cosmeticRefTexture;  ///< for lists; unset for the club's own items, gloves and boots
    LazyPicture spriteRefTexture;    ///< large image of a logo
    LazyPicture text2DRefTexture;    ///< 3D texture of a ball, gloves or boots; unset for the first ball
    TeamJersey kit;                  ///< for kits, including goalkeepers'

    /// Returns true and sets `texture` if the texture for the 3D model is already loaded. Otherwise, returns false,
    /// starts loading the texture, and calls `callback` in a later frame. If the item has no texture, returns true and
    /// sets `texture` to nullptr.
    bool GetOrLoadTexture(LazyPicture::PicturePtr& texture, LazyPicture::Callback callback = {}) const;
    /// Releases the item's images. If `logoOnly` is true, releases only the large logo.
    void Unload(bool logoOnly = false) const;
};

/// All cosmetic items for the player's club in the league career. Lookups return nullptr if nothing matches.
struct RealCareerDatabase {
    static void Describe(Type<RealCareerDatabase>& type);
    using Items = std::vector<RealCareerCosmeticDefinition>;
    Items logos, balls, playerKits, goalieKits, gloves, boots;

    /// All items of a type. There are no items of type None.
    const Items& AllCosmeticsByType(RealCareerCosmeticDefinitionType type) const;
    const RealCareerCosmeticDefinition* GetCosmeticById(RealCareerCosmeticDefinitionType type, int id) const;
};
template <>
inline constexpr std::string_view DatabaseName<RealCareerDatabase> = "realCareerCosmetics";

}  // namespace Corvane::KeldarFootball
