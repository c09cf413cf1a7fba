#pragma once

#include "game/catalogue/modes/ShopDatabase.h"
#include "game/foundation/saves/InsertionOrderedMap.h"
#include "game/foundation/saves/SingleObjectStore.h"

namespace Corvane::KeldarFootball {

/// A shop item that the player owns.
struct Cosmetic {
    static void Describe(Type<Cosmetic>& type);
    int id = 0;
    CosmeticProductType type = CosmeticProductType::Kit;
};

struct CosmeticsProgressSave {
    static void Describe(Type<CosmeticsProgressSave>& type);
    InsertionOrderedMap<Cosmetic> cosmetics;
    static constexpr int kVersion = 2;
    int version = kVersion;
};

/// The shop items that the player owns, whether bought or won.
class CosmeticsProgress : public SingleObjectStore<CosmeticsProgressSave> {
public:
    /// Loads the store on first use.
    static CosmeticsProgress& Instance();

    bool IsPurchased(int id) const { return GetCosmeticById(id) != nullptr; }
    const Cosmetic* GetCosmeticById(int id) const { return save.cosmetics.Find(id); }
    int GetCount() const { return int(save.cosmetics.Size()); }
    int GetCountByType(CosmeticProductType type) const;
    const CosmeticsProgressSave& Save() const { return save; }

    /// Adds an item, and saves if `doSave` is true. Returns false if the player already owns it.
    bool SetCosmetic(const CosmeticDefinition& item, bool doSave);
    // RemoveCosmetic and Clear do not save.
    bool RemoveCosmetic(int id) { return save.cosmetics.Remove(id); }
    void Clear() { save.cosmetics.Clear(); }

    // ---- Kits that any team can wear ----

    /// The player's kits, in the order in which they were unlocked. Omits kits that have been removed from the shop.
    std::vector<const CosmeticDefinition*> GetUnlockedKits() const;
    /// The most expensive kit that the player doesn't own, or nullptr. Menus show it as a teaser.
    const CosmeticDefinition* GetLockedExpensiveKit() const;

    std::string_view SaveFileName() const override { return Core::CosmeticsSaveFileName; }
    std::string_view ProgressIndexKey() const override { return Core::CosmeticsProgressIndexKey; }

private:
    void OnSaveFileLoadSuccess() override;
};

}  // namespace Corvane::KeldarFootball
