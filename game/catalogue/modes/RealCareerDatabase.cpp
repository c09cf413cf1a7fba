#include "game/catalogue/modes/RealCareerDatabase.h"

namespace Corvane::KeldarFootball {

void RealCareerCosmeticDefinition::Describe(Type<RealCareerCosmeticDefinition>& type) {
    using Item = RealCareerCosmeticDefinition;
    type.Field("name", &Item::name);
    type.Field("id", &Item::id);
    type.Field("price", &Item::price);
    type.Field("leagueUnlock", &Item::leagueUnlock);
    type.Field("type", &Item::type);
    type.Field("useDefault", &Item::useDefault);
    type.Field("fromShop", &Item::fromShop);
    type.Field("fromDailyQuests", &Item::fromDailyQuests);
    type.Field("shopId", &Item::shopId);
    type.Field("cosmeticRefTexture", &Item::cosmeticRefTexture);
    type.Field("spriteRefTexture", &Item::spriteRefTexture);
    type.Field("text2DRefTexture", &Item::text2DRefTexture);
    type.Field("kit", &Item::kit);
}

bool RealCareerCosmeticDefinition::GetOrLoadTexture(PictureOnDemand::Shared& texture,
                                                    PictureOnDemand::Callback callback) const {
    const PictureOnDemand& worn = text2DRefTexture.Address().empty() ? kit.refTexture : text2DRefTexture;
    return worn.GetOrLoad(texture, std::move(callback));
}

void RealCareerCosmeticDefinition::Unload(bool logoOnly) const {
    spriteRefTexture.Unload();
    if (logoOnly) return;
    cosmeticRefTexture.Unload();
    text2DRefTexture.Unload();
    kit.Unload();
}

void RealCareerDatabase::Describe(Type<RealCareerDatabase>& type) {
    type.Field("logos", &RealCareerDatabase::logos);
    type.Field("balls", &RealCareerDatabase::balls);
    type.Field("playerKits", &RealCareerDatabase::playerKits);
    type.Field("goalieKits", &RealCareerDatabase::goalieKits);
    type.Field("gloves", &RealCareerDatabase::gloves);
    type.Field("boots", &RealCareerDatabase::boots);
}

const RealCareerDatabase::Items& RealCareerDatabase::AllCosmeticsByType(RealCareerCosmeticDefinitionType type) const {
    static const Items kNone;
    const Items* const lists[] = {&kNone, &logos, &balls, &playerKits, &goalieKits, &gloves, &boots};
    return size_t(type) < std::size(lists) ? *lists[size_t(type)] : kNone;
}

const RealCareerCosmeticDefinition* RealCareerDatabase::GetCosmeticById(RealCareerCosmeticDefinitionType type,
                                                                        int id) const {
    const Items& items = AllCosmeticsByType(type);
    const auto found = std::ranges::find(items, id, &RealCareerCosmeticDefinition::id);
    return found == items.end() ? nullptr : &*found;
}

}  // namespace Corvane::KeldarFootball
