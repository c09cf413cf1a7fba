#include "game/modes/career/RealCareerCosmetics.h"

#include "game/catalogue/TeamDatabase.h"
#include "game/foundation/basics/Analytics.h"
#include "game/foundation/saves/Currency.h"
#include "game/foundation/saves/SaveTransaction.h"
#include "game/modes/CosmeticsProgress.h"
#include "game/modes/career/RealCareer.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr auto kKits = RealCareerCosmeticDefinitionType::PlayerKits;

RealCareerProgress& SavedCareer() { return RealCareerProgress::Instance(); }

bool IsUsedAs(const RealCareerCosmetics::Item& item, bool asHomeKit) {
    return SavedCareer().GetUsedCosmeticIdByType(item.type, asHomeKit) == item.id;
}

}  // namespace

bool RealCareerCosmetics::IsOwned(const Item& item) {
    return item.useDefault || SavedCareer().IsCosmeticUnlocked(item.id, item.type) ||
           (item.fromShop && CosmeticsProgress::Instance().IsPurchased(item.shopId));
}

bool RealCareerCosmetics::IsEquipped(const Item& item) {
    return IsUsedAs(item, true) || (item.type == kKits && IsUsedAs(item, false));
}

const TeamJersey* RealCareerCosmetics::KitOf(const Item& item) {
    constexpr int kDefaultHomeKit = 1, kDefaultAwayKit = 2;
    const TeamDefinition* club = Database::Get<TeamDatabase>().GetTeamById(RealCareer::PlayerClubId());
    if (club && item.type == kKits && item.id == kDefaultHomeKit) return &club->homeJersey;
    if (club && item.type == kKits && item.id == kDefaultAwayKit) return &club->awayJersey;
    return item.kit.id > 0 ? &item.kit : nullptr;
}

auto RealCareerCosmetics::LockReasonOf(const Item& item) -> LockReason {
    if (IsOwned(item)) return LockReason::None;
    if (item.fromShop && item.fromDailyQuests) return LockReason::QuestRewardOnly;
    const bool isLeagueTooLow = item.leagueUnlock > 0 && SavedCareer().MyLeagueId() > item.leagueUnlock;
    return isLeagueTooLow ? LockReason::LeagueTooLow : LockReason::NotPurchased;
}

bool RealCareerCosmetics::Equip(const Item& item, bool asHomeKit) {
    if (!IsOwned(item) || IsUsedAs(item, asHomeKit)) return false;
    if (item.type == kKits && IsUsedAs(item, !asHomeKit)) {
        SavedCareer().SetUsedCosmeticIdByType(SavedCareer().GetUsedCosmeticIdByType(kKits, asHomeKit), kKits,
                                              !asHomeKit);
    }
    SavedCareer().SetUsedCosmeticIdByType(item.id, item.type, asHomeKit);
    RealCareer::Save();
    return true;
}

bool RealCareerCosmetics::Buy(const Item& item) {
    if (LockReasonOf(item) != LockReason::NotPurchased || Currency::Instance().Coins() < item.price) return false;
    const SaveTransaction transaction;
    Currency::Instance().UpdateByValue(-item.price);
    SavedCareer().AddCosmetic(item.id, item.type);
    const CosmeticDefinition* shopItem =
        item.fromShop ? Database::Get<ShopDatabase>().GetCosmeticById(item.shopId) : nullptr;
    if (shopItem) CosmeticsProgress::Instance().SetCosmetic(*shopItem, true);
    RealCareer::Save();
    AnalyticsController::LogCosmeticPurchased(Currency::Instance().Coins(), Energy::Instance().EnergyCount(),
                                              AnalyticsCosmeticContext::Career, AnalyticsCosmeticType(item.type),
                                              item.id);
    return true;
}

}  // namespace Corvane::KeldarFootball
