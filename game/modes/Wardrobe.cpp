#include "game/modes/Wardrobe.h"

#include "game/catalogue/Kits.h"
#include "game/catalogue/TeamDatabase.h"
#include "game/catalogue/modes/ShopDatabase.h"
#include "game/foundation/app/GameInfo.h"
#include "game/modes/RealCareerClub.h"

namespace Corvane::KeldarFootball {

namespace {

/// The possible goalkeeper kits of a team: the default, the second one, then all others. If the player has chosen a kit
/// in the career, only that one.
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
    const TeamJersey* own = career.IsCurrentClub(team.id) ? career.Jersey(side) : nullptr;
    if (own) return *own;
    return side == TeamSide::Away ? team.awayJersey : team.homeJersey;
}

KitType KitAgainst(const TeamJersey& others, const TeamDefinition& team) {
    const auto contrast = [&](KitType kit) { return ContrastOfShirts(JerseyOf(team, kit).id, others.id); };
    const float away = contrast(KitType::Away);
    return away < kEnoughContrast && contrast(KitType::Home) > away ? KitType::Home : KitType::Away;
}

const TeamJersey* KeeperJerseyOf(const TeamDefinition& team) {
    const RealCareerClub& career = RealCareerClub::Instance();
    const TeamJersey* own = career.IsCurrentClub(team.id) ? career.KeeperJersey() : nullptr;
    return own ? own : Database::Get<TeamDatabase>().GetGoalieJerseyById(team.gkJerseyId);
}

const TeamJersey& JerseyToday(const TeamDefinition& team, TeamSide side) {
    const GameInfo& info = GameInfo::Instance();
    return side == TeamSide::Home ? JerseyOf(team, info.homeTeamKit, info.homeTeamKitId)
                                  : JerseyOf(team, info.awayTeamKit, info.awayTeamKitId);
}

std::array<const TeamJersey*, 2> KeepersToday(const TeamDefinition& home, const TeamDefinition& away) {
    const auto idOf = [](const TeamJersey* jersey) { return jersey ? jersey->id : 0; };
    const int homeShirts = JerseyToday(home, TeamSide::Home).id, awayShirts = JerseyToday(away, TeamSide::Away).id;
    const auto contrast = [&](const TeamJersey* keeper) {
        const int id = idOf(keeper);
        return std::min({ContrastOfShirts(id, homeShirts), ContrastOfShirts(id, awayShirts), kEnoughContrast});
    };
    std::array<const TeamJersey*, 2> best{};
    float most = -1;
    for (const TeamJersey* one : KeeperJerseysOf(home)) {
        for (const TeamJersey* other : KeeperJerseysOf(away)) {
            const float score = idOf(one) == idOf(other) ? 0 : std::min(contrast(one), contrast(other));
            if (score <= most) continue;
            most = score;
            best = {one, other};
        }
    }
    return best;
}

}  // namespace Corvane::KeldarFootball
