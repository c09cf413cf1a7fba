#pragma once

#include "game/catalogue/PictureOnDemand.h"
#include "game/catalogue/TeamDefinition.h"
#include "game/foundation/basics/Database.h"

namespace Corvane::KeldarFootball {

/// The numbers stand in saved files.
enum class RealCareerCosmeticDefinitionType { None, Logos, Balls, PlayerKits, GoalieKits, Gloves, Boots };

/// Something that the club of the league career can wear. Badge 1 and kits 1 and 2 stand for the club's own.
struct RealCareerCosmeticDefinition {
    static void Describe(Type<RealCareerCosmeticDefinition>& type);
    std::string name;
    int id = 0;            ///< within its list
    int price = 0;         ///< coins
    int leagueUnlock = 0;  ///< for sale from this league upwards; 0: in all
    RealCareerCosmeticDefinitionType type = RealCareerCosmeticDefinitionType::None;
    bool useDefault = false;       ///< everybody owns it
    bool fromShop = false;         ///< who owns kit `shopId` of the shop owns it too
    bool fromDailyQuests = false;  ///< never for sale: it is won
    int shopId = 0;
    PictureOnDemand cosmeticRefTexture;  ///< for lists; none where the club's own is shown
    PictureOnDemand spriteRefTexture;    ///< large, of badges
    PictureOnDemand text2DRefTexture;    ///< what a ball, gloves and boots wear; the first ball stays as it is
    TeamJersey kit;                      ///< of kits, a keeper's too

    /// What its model wears: its own texture, or else the shirt of its kit. True when that is final, be it none.
    bool GetOrLoadTexture(PictureOnDemand::Shared& texture, PictureOnDemand::Callback callback = {}) const;
    /// Gives its pictures back, or only the large one.
    void Unload(bool logoOnly = false) const;
};

/// What the career's club can buy. Look-ups give none for what is not there.
struct RealCareerDatabase {
    static void Describe(Type<RealCareerDatabase>& type);
    using Items = std::vector<RealCareerCosmeticDefinition>;
    Items logos, balls, playerKits, goalieKits, gloves, boots;

    /// Empty for None.
    const Items& AllCosmeticsByType(RealCareerCosmeticDefinitionType type) const;
    const RealCareerCosmeticDefinition* GetCosmeticById(RealCareerCosmeticDefinitionType type, int id) const;
};
template <>
inline constexpr std::string_view DatabaseName<RealCareerDatabase> = "realCareerCosmetics";

}  // namespace Corvane::KeldarFootball
