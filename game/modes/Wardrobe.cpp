#include "game/modes/Wardrobe.h"

#include "game/catalogue/Kits.h"
#include "game/catalogue/TeamDatabase.h"
#include "game/catalogue/modes/ShopDatabase.h"
#include "game/foundation/app/GameInfo.h"
#include "game/modes/RealCareerClub.h"

namespace Corvane::KeldarFootball {

namespace {

/// The goalkeeper kits that a team can wear, in order of preference. If the player has chosen one in the career, it is
/// the only option.
std::vector<const TeamJersey*> KeeperJerseysOf(const TeamDefinition& team) {
    const auto& teams = Database::Get<TeamDatabase>();
    std::vector<const TeamJersey*> jerseys{KeeperJerseyOf(team)};
    if (jerseys[0] != teams.GetGoalieJerseyById(team.gkJerseyId)) return jerseys;
    jerseys.push_back(teams.GetGoalieJerseyById(team.gkAlternateJerseyId));
    for (const TeamJersey& other : teams.goalieJerseys3rdGen) jerseys.push_back(&other);
    return jerseys;
}

}  // namespace

const TeamJersey& JerseyOf(const TeamDefinition& team, KitType type, int kitId) {
    if (type == KitType::Alternative && kitId > 0) {
        const CosmeticDefinition* item = Database::Get<ShopDatabase>().GetKitById(kitId);
        if (item && item->kit.id > 0) return item->kit;
    }
    const RealCareerClub& career = RealCareerClub::Instance();
    const TeamSide side = type == KitType::Away ? TeamSide::Away : TeamSide::Home;
    const TeamJersey* careerJersey = career.IsCurrentClub(team.id) ? career.Jersey(side) : nullptr;
    if (careerJersey) return *careerJersey;
    return side == TeamSide::Away ? team.awayJersey : team.homeJersey;
}

KitType ChooseKitAgainst(const TeamJersey& opponentJersey, const TeamDefinition& team) {
    const int away = JerseyOf(team, KitType::Away).id, home = JerseyOf(team, KitType::Home).id;
    if (AreKitsDistinct(away, opponentJersey.id)) return KitType::Away;
    if (AreKitsDistinct(home, opponentJersey.id)) return KitType::Home;
    const bool isHomeClearer = KitContrast(home, opponentJersey.id) > KitContrast(away, opponentJersey.id);
    return isHomeClearer ? KitType::Home : KitType::Away;
}

const TeamJersey* KeeperJerseyOf(const TeamDefinition& team) {
    const RealCareerClub& career = RealCareerClub::Instance();
    const TeamJersey* careerJersey = career.IsCurrentClub(team.id) ? career.KeeperJersey() : nullptr;
    return careerJersey ? careerJersey : Database::Get<TeamDatabase>().GetGoalieJerseyById(team.gkJerseyId);
}

const TeamJersey& CurrentJerseyOf(const TeamDefinition& team, TeamSide side) {
    const GameInfo& info = GameInfo::Instance();
    return side == TeamSide::Home ? JerseyOf(team, info.homeTeamKit, info.homeTeamKitId)
                                  : JerseyOf(team, info.awayTeamKit, info.awayTeamKitId);
}

std::array<const TeamJersey*, 2> CurrentKeeperJerseys(const TeamDefinition& home, const TeamDefinition& away) {
    // The lowest contrast between a goalkeeper and a team, then that between both goalkeepers.
    using Clarity = std::pair<float, float>;
    const auto idOf = [](const TeamJersey* jersey) { return jersey ? jersey->id : 0; };
    const int homeShirts = CurrentJerseyOf(home, TeamSide::Home).id,
              awayShirts = CurrentJerseyOf(away, TeamSide::Away).id;
    const auto contrast = [&](const TeamJersey* keeper) {
        const int id = idOf(keeper);
        return std::min({ShirtContrast(id, homeShirts), ShirtContrast(id, awayShirts), kMinContrast});
    };
    std::array<const TeamJersey*, 2> best{};
    Clarity bestClarity{-1, 0};
    for (const TeamJersey* homeKeeper : KeeperJerseysOf(home)) {
        for (const TeamJersey* awayKeeper : KeeperJerseysOf(away)) {
            const float keeperContrast = ShirtContrast(idOf(homeKeeper), idOf(awayKeeper));
            const Clarity clarity{keeperContrast > 0 ? std::min(contrast(homeKeeper), contrast(awayKeeper)) : 0,
                                  std::min(keeperContrast, kMinContrast)};
            if (clarity <= bestClarity) continue;
            bestClarity = clarity;
            best = {homeKeeper, awayKeeper};
        }
    }
    return best;
}

}  // namespace Corvane::KeldarFootball
