#include "game/catalogue/modes/ShopDatabase.h"

namespace Corvane::KeldarFootball {

namespace {

const CosmeticDefinition* FindById(const std::vector<CosmeticDefinition>& items, int id) {
    const auto found = id > 0 ? std::ranges::find(items, id, &CosmeticDefinition::id) : items.end();
    return found == items.end() ? nullptr : &*found;
}

}  // namespace

void CosmeticDefinition::Describe(Type<CosmeticDefinition>& type) {
    type.Fields<&CosmeticDefinition::name, &CosmeticDefinition::cosmeticName, &CosmeticDefinition::id,
                &CosmeticDefinition::type, &CosmeticDefinition::bgSprite, &CosmeticDefinition::shopSprite,
                &CosmeticDefinition::price, &CosmeticDefinition::amount, &CosmeticDefinition::isNew,
                &CosmeticDefinition::kit>();
}

void ShopDatabase::Describe(Type<ShopDatabase>& type) {
    type.Fields<&ShopDatabase::energy, &ShopDatabase::cosmetics, &ShopDatabase::exclusives>();
}

std::vector<const CosmeticDefinition*> ShopDatabase::Cosmetics() const {
    std::vector<const CosmeticDefinition*> sorted;
    for (const CosmeticDefinition& item : cosmetics) sorted.push_back(&item);
    std::ranges::stable_sort(sorted, {}, [](const auto* item) { return std::pair(item->type, item->price); });
    return sorted;
}

const CosmeticDefinition* ShopDatabase::GetCosmeticById(int id) const { return FindById(cosmetics, id); }
const CosmeticDefinition* ShopDatabase::GetExclusiveById(int id) const { return FindById(exclusives, id); }
const CosmeticDefinition* ShopDatabase::GetKitById(int id) const {
    const CosmeticDefinition* regular = GetCosmeticById(id);
    return regular ? regular : GetExclusiveById(id);
}

}  // namespace Corvane::KeldarFootball
