#include "game/modes/career/RealCareerWardrobe.h"

#include "game/catalogue/TeamDatabase.h"
#include "game/foundation/basics/Analytics.h"
#include "game/foundation/saves/Currency.h"
#include "game/foundation/saves/SaveTransaction.h"
#include "game/modes/CosmeticsProgress.h"
#include "game/modes/career/RealCareer.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr auto kKits = RealCareerCosmeticDefinitionType::PlayerKits;

RealCareerProgress& Progress() { return RealCareerProgress::Instance(); }

bool IsUsedAs(const RealCareerWardrobe::Item& item, bool asHomeKit) {
    return Progress().GetUsedCosmeticIdByType(item.type, asHomeKit) == item.id;
}

}  // namespace

bool RealCareerWardrobe::IsOwned(const Item& item) {
    return item.useDefault || Progress().IsCosmeticUnlocked(item.id, item.type) ||
           (item.fromShop && CosmeticsProgress::Instance().IsPurchased(item.shopId));
}

bool RealCareerWardrobe::IsUsed(const Item& item) {
    return IsUsedAs(item, true) || (item.type == kKits && IsUsedAs(item, false));
}

const TeamJersey* RealCareerWardrobe::KitOf(const Item& item) {
    constexpr int kDefaultHomeKit = 1, kDefaultAwayKit = 2;
    const TeamDefinition* club = Database::Get<TeamDatabase>().GetTeamById(RealCareer::PlayerClubId());
    if (club && item.type == kKits && item.id == kDefaultHomeKit) return &club->homeJersey;
    if (club && item.type == kKits && item.id == kDefaultAwayKit) return &club->awayJersey;
    return item.kit.id > 0 ? &item.kit : nullptr;
}

auto RealCareerWardrobe::LockReasonOf(const Item& item) -> LockReason {
    if (IsOwned(item)) return LockReason::None;
    if (item.fromShop && item.fromDailyQuests) return LockReason::Quests;
    const bool isLeagueTooLow = item.leagueUnlock > 0 && Progress().MyLeagueId() > item.leagueUnlock;
    return isLeagueTooLow ? LockReason::League : LockReason::Price;
}

bool RealCareerWardrobe::Use(const Item& item, bool asHomeKit) {
    if (!IsOwned(item) || IsUsedAs(item, asHomeKit)) return false;
    if (item.type == kKits && IsUsedAs(item, !asHomeKit)) {
        Progress().SetUsedCosmeticIdByType(Progress().GetUsedCosmeticIdByType(kKits, asHomeKit), kKits, !asHomeKit);
    }
    Progress().SetUsedCosmeticIdByType(item.id, item.type, asHomeKit);
    RealCareer::Save();
    return true;
}

bool RealCareerWardrobe::Buy(const Item& item) {
    if (LockReasonOf(item) != LockReason::Price || Currency::Instance().Coins() < item.price) return false;
    const SaveTransaction transaction;
    Currency::Instance().UpdateByValue(-item.price);
    Progress().AddCosmetic(item.id, item.type);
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
