#include "game/modes/CosmeticsProgress.h"

#include "game/foundation/saves/GameData.h"
#include "game/foundation/saves/SaveTransaction.h"

namespace Corvane::KeldarFootball {

void Cosmetic::Describe(Type<Cosmetic>& type) { type.Fields<&Cosmetic::id, &Cosmetic::type>(); }

void CosmeticsProgressSave::Describe(Type<CosmeticsProgressSave>& type) {
    type.Fields<&CosmeticsProgressSave::cosmetics, &CosmeticsProgressSave::version>();
}

CosmeticsProgress& CosmeticsProgress::Instance() {
    auto& store = ProgressManager::Instance().Get<CosmeticsProgress>();
    if (!store._loaded) {
        store.LoadProgress();
        store._loaded = true;  // an unreadable file counts as empty
    }
    return store;
}

void CosmeticsProgress::OnSaveFileLoadSuccess() {
    for (auto& [id, item] : save.cosmetics) item.id = id;
}

int CosmeticsProgress::GetCountByType(CosmeticProductType type) const {
    return int(std::ranges::count_if(save.cosmetics, [=](const auto& entry) { return entry.second.type == type; }));
}

bool CosmeticsProgress::SetCosmetic(const CosmeticDefinition& item, bool doSave) {
    if (item.id <= 0 || IsPurchased(item.id)) return false;
    save.cosmetics[item.id] = {item.id, item.type};
    if (doSave) {
        SaveTransaction transaction;
        GameData::SetInt(Core::CosmeticsVersionKey, CurrentVersion());
        SaveProgress();
    }
    return true;
}

std::vector<const CosmeticDefinition*> CosmeticsProgress::GetUnlockedKits() const {
    const auto& shop = Database::Get<ShopDatabase>();
    std::vector<const CosmeticDefinition*> kits;
    for (const auto& [id, owned] : save.cosmetics) {
        const CosmeticDefinition* item = shop.GetKitById(id);
        if (item && item->IsKit()) kits.push_back(item);
    }
    return kits;
}

const CosmeticDefinition* CosmeticsProgress::GetLockedExpensiveKit() const {
    const CosmeticDefinition* mostExpensive = nullptr;
    for (const CosmeticDefinition& item : Database::Get<ShopDatabase>().cosmetics) {
        const bool isCandidate = item.type == CosmeticProductType::Kit && item.kit.id > 0 && !IsPurchased(item.id);
        if (isCandidate && item.price > (mostExpensive ? mostExpensive->price : 0)) mostExpensive = &item;
    }
    return mostExpensive;
}

}  // namespace Corvane::KeldarFootball
