#include "game/catalogue/AutoPlay.h"

#include "engine/base/Format.h"
#include "game/catalogue/TeamDatabase.h"

namespace Corvane::KeldarFootball::Utils {

namespace {

constexpr std::string_view kHomeJerseyNameFormat = "{0}_home_r", kAwayJerseyNameFormat = "{0}_away_r";

int SimulateGoals(const TeamAttributes& team, const TeamAttributes& opponent) {
    // Each attempt scores with a probability of `chance - 1` percent, because the comparison below is strict.
    const int chance = std::clamp((team.attack - opponent.defense) / 2, -20, 25) + 25;
    const int attempts = std::clamp((team.midfield - opponent.defense) / 4, -6, 6) + 8;
    int goals = 0;
    for (int i = 0; i < attempts; ++i) goals += World::Get().random.Range(0, 100) + 1 < chance;
    return goals;
}

}  // namespace

bool AutoPlayGame(int aId, int bId, int& scoreA, int& scoreB) {
    scoreA = scoreB = 0;
    if (aId <= 0 || bId <= 0) return false;
    const auto& teams = Database::Get<TeamDatabase>();
    const TeamDefinition *a = teams.GetTeamById(aId), *b = teams.GetTeamById(bId);
    if (!a || !b) return false;
    scoreA = SimulateGoals(a->stats, b->stats);
    scoreB = SimulateGoals(b->stats, a->stats);
    return true;
}

std::string TeamJerseyRenderName(const TeamDefinition& team, bool isHome) {
    return Format(isHome ? kHomeJerseyNameFormat : kAwayJerseyNameFormat, team.ShortName());
}

}  // namespace Corvane::KeldarFootball::Utils
