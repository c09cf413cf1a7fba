#include "game/modes/Wardrobe.h"

#include "game/catalogue/Kits.h"
#include "game/catalogue/TeamDatabase.h"
#include "game/catalogue/modes/ShopDatabase.h"
#include "game/modes/RealCareerClub.h"

namespace Corvane::KeldarFootball {

const TeamJersey& JerseyOf(const TeamDefinition& team, KitType type, int kitId) {
    if (type == KitType::Alternative && kitId > 0) {
        const CosmeticDefinition* item = Database::Get<ShopDatabase>().GetKitById(kitId);
        if (item && item->kit.id > 0) return item->kit;
    }
    const RealCareerClub& career = RealCareerClub::Instance();
    const TeamSide side = type == KitType::Away ? TeamSide::Away : TeamSide::Home;
    const TeamJersey* own = career.Is(team.id) ? career.Jersey(side) : nullptr;
    if (own) return *own;
    return side == TeamSide::Away ? team.awayJersey : team.homeJersey;
}

KitType KitAgainst(const TeamJersey& others, const TeamDefinition& team) {
    const auto contrast = [&](KitType kit) { return ContrastOfShirts(JerseyOf(team, kit).id, others.id); };
    const float away = contrast(KitType::Away);
    return away < kEnoughContrast && contrast(KitType::Home) > away ? KitType::Home : KitType::Away;
}

const TeamJersey* KeeperJerseyOf(const TeamDefinition& team, const TeamDefinition* opponents) {
    const RealCareerClub& career = RealCareerClub::Instance();
    const TeamJersey* own = career.Is(team.id) ? career.KeeperJersey() : nullptr;
    if (own) return own;
    const bool isSame = opponents && opponents->gkJerseyId == team.gkJerseyId;
    return Database::Get<TeamDatabase>().GetGoalieJerseyById(isSame ? team.gkAlternateJerseyId : team.gkJerseyId);
}

}  // namespace Corvane::KeldarFootball
