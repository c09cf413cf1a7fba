#include "game/catalogue/modes/RealCareerDatabase.h"

namespace Corvane::KeldarFootball {

void RealCareerCosmeticDefinition::Describe(Type<RealCareerCosmeticDefinition>& type) {
    using Item = RealCareerCosmeticDefinition;
    type.Fields<&Item::name, &Item::id, &Item::price, &Item::leagueUnlock, &Item::type, &Item::useDefault,
                &Item::fromShop, &Item::fromDailyQuests, &Item::shopId, &Item::cosmeticRefTexture,
                &Item::spriteRefTexture, &Item::text2DRefTexture, &Item::kit>();
}

bool RealCareerCosmeticDefinition::GetOrLoadTexture(LazyPicture::PicturePtr& texture,
                                                    LazyPicture::Callback callback) const {
    const LazyPicture& reference = text2DRefTexture.Address().empty() ? kit.refTexture : text2DRefTexture;
    return reference.GetOrLoad(texture, std::move(callback));
}

void RealCareerCosmeticDefinition::Unload(bool logoOnly) const {
    spriteRefTexture.Unload();
    if (logoOnly) return;
    cosmeticRefTexture.Unload();
    text2DRefTexture.Unload();
    kit.Unload();
}

void RealCareerDatabase::Describe(Type<RealCareerDatabase>& type) {
    type.Fields<&RealCareerDatabase::logos, &RealCareerDatabase::balls, &RealCareerDatabase::playerKits,
                &RealCareerDatabase::goalieKits, &RealCareerDatabase::gloves, &RealCareerDatabase::boots>();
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
