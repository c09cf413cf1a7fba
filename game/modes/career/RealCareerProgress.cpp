#include "game/modes/career/RealCareerProgress.h"

#include "game/catalogue/AutoPlay.h"
#include "game/catalogue/PlayerDatabase.h"
#include "game/catalogue/TeamDatabase.h"
#include "game/modes/CosmeticsProgress.h"
#include "game/modes/career/RealCareer.h"

namespace Corvane::KeldarFootball {

void RealCareerSeasonObjectiveProgressItem::Describe(Type<RealCareerSeasonObjectiveProgressItem>& type) {
    type.Fields<&RealCareerSeasonObjectiveProgressItem::id, &RealCareerSeasonObjectiveProgressItem::type,
                &RealCareerSeasonObjectiveProgressItem::completed, &RealCareerSeasonObjectiveProgressItem::failed,
                &RealCareerSeasonObjectiveProgressItem::claimed>();
}
void RealCareerSeasonObjectiveSimple::Describe(Type<RealCareerSeasonObjectiveSimple>& type) {
    type.Fields<&RealCareerSeasonObjectiveSimple::id, &RealCareerSeasonObjectiveSimple::type>();
}
void RealCareerCosmeticSimple::Describe(Type<RealCareerCosmeticSimple>& type) {
    type.Fields<&RealCareerCosmeticSimple::id, &RealCareerCosmeticSimple::type>();
}

void RealCareerProgressSave::Describe(Type<RealCareerProgressSave>& type) {
    using Save = RealCareerProgressSave;
    type.Fields<&Save::leagues, &Save::stats, &Save::seasonObjectives, &Save::usedSeasonObjectives,
                &Save::unlockedLogos, &Save::unlockedBalls, &Save::unlockedPlayerKits, &Save::unlockedGoalieKits,
                &Save::usedLogoId, &Save::usedBallId, &Save::usedPlayerKitHomeId, &Save::usedPlayerKitAwayId,
                &Save::usedGoalieKitId, &Save::myLeagueId, &Save::version, &Save::kitType, &Save::alternativeKitId>();
}

RealCareerRewards::RealCareerRewards(int leagueId) {
    const int step = std::clamp(RealCareer::kLeagueCount - leagueId, 0, RealCareer::kLeagueCount - 1);
    goal = 4 + step;
    cleanSheet = 3 + step;
    homeStadium = 20 + 2 * step;
    win = 10 + 2 * step;
    draw = 4 + 2 * step;
    loss = 2 + 2 * step;
    manOfTheMatch = 10 + 2 * step;
    minimumBonus = 20 + 10 * step;
    objective = 200 + 50 * step;
}

// ---- Leagues ----

/// Whether every club exists, is in exactly one league and has a record of each of its matches.
bool RealCareerProgress::IsSaveValid() const {
    const auto& teams = Database::Get<TeamDatabase>();
    std::set<int> clubs;
    for (const RealCareerProgressLeague& league : save.leagues) {
        if (league.leagueId != int(&league - save.leagues.data()) + 1) return false;
        if (league.teams.size() != size_t(RealCareer::kClubsPerLeague)) return false;
        for (const RealCareerProgressTeam& row : league.teams) {
            const bool isNonNegative =
                std::min({row.numWins, row.numLoses, row.numDraws, row.goalsForward, row.goalsAgainst}) >= 0;
            if (!isNonNegative || int(row.matches.Size()) != row.NumMatches()) return false;
            if (!teams.GetTeamById(row.clubId) || !clubs.insert(row.clubId).second) return false;
        }
    }
    return save.leagues.size() == size_t(RealCareer::kLeagueCount) && save.myLeagueId >= 1 &&
           save.myLeagueId <= RealCareer::kLeagueCount;
}

const RealCareerProgressTeam* RealCareerProgress::GetTeamById(int clubId) const {
    for (const RealCareerProgressLeague& league : save.leagues) {
        if (const RealCareerProgressTeam* team = league.GetTeamById(clubId)) return team;
    }
    return nullptr;
}

int RealCareerProgress::GetPosition(int clubId) const {
    const auto positionIn = [=](const RealCareerProgressLeague& league) { return league.GetPosition(clubId); };
    const auto found = std::ranges::find_if(save.leagues, positionIn);
    return found == save.leagues.end() ? 0 : positionIn(*found);
}

int RealCareerProgress::GetWeek(int clubId) const {
    const RealCareerProgressTeam* team = MyLeague().GetTeamById(clubId);
    return team ? team->NumMatches() + 1 : 0;
}

void RealCareerProgress::Create(std::span<const int> clubs) {
    save = {};
    save.leagues.resize(size_t(RealCareer::kLeagueCount));
    save.myLeagueId = RealCareer::kLeagueCount;
    size_t next = 0;
    for (int league = RealCareer::kLeagueCount; league >= 1; --league) {
        RealCareerProgressLeague& newLeague = save.leagues[size_t(league) - 1];
        newLeague.leagueId = league;
        for (int i = 0; i < RealCareer::kClubsPerLeague; ++i) {
            RealCareerProgressTeam& team = newLeague.teams.emplace_back();
            team.clubId = clubs[next++];
            team.leagueId = league;
        }
    }
    for (const CosmeticDefinition* kit : CosmeticsProgress::Instance().GetUnlockedKits()) AddShopKit(kit->id);
    SetupTeamStats();
    CreateSeasonObjectives();
    _loaded = true;
}

void RealCareerProgress::NewSeasonReset(int myLeagueId, int myClubId) {
    constexpr size_t kPromotedClubs = 3;
    save.myLeagueId = myLeagueId;
    for (RealCareerProgressLeague& league : save.leagues) {
        for (RealCareerProgressTeam& team : league.teams) team.ResetStats();
    }
    for (size_t upper = 0; upper + 1 < save.leagues.size(); ++upper) {
        auto &above = save.leagues[upper].teams, &below = save.leagues[upper + 1].teams;
        for (size_t i = 0; i < kPromotedClubs; ++i) std::swap(above[above.size() - kPromotedClubs + i], below[i]);
    }
    for (RealCareerProgressLeague& league : save.leagues) {
        league.RandomizePositions(league.leagueId == myLeagueId ? myClubId : 0);
    }
    SetupTeamStats();
}

void RealCareerProgress::SortAll() {
    for (RealCareerProgressLeague& league : save.leagues) league.Sort();
}

bool RealCareerProgress::ApplyGameResult(const SeasonScheduleGame& game) {
    auto* home = const_cast<RealCareerProgressTeam*>(GetTeamById(game.homeTeamId));
    auto* away = const_cast<RealCareerProgressTeam*>(GetTeamById(game.awayTeamId));
    if (!home || !away) return false;
    home->ApplyGame(game);
    away->ApplyGame(game);
    return true;
}

void RealCareerProgress::AutoPlayGame(SeasonScheduleGame& game) {
    int home = 0, away = 0;
    Utils::AutoPlayGame(game.homeTeamId, game.awayTeamId, home, away);
    game.SetScore(home, away);
    ApplyGameResult(game);
    AddRandomStatsToTeam(game.homeTeamId, home, away);
    AddRandomStatsToTeam(game.awayTeamId, away, home);
}

// ---- Footballers ----

void RealCareerProgress::SetupTeamStats() {
    save.stats.clear();
    for (const RealCareerProgressTeam& team : MyLeague().teams) {
        TeamStats& teamStats = save.stats.emplace_back(team.clubId, GameType::RealCareer);
        for (const TeamPlayerDefinition* player : Database::Get<PlayerDatabase>().GetPlayersByTeamId(team.clubId)) {
            teamStats.AddPlayer(player->playerId);
        }
    }
}

TeamStats* RealCareerProgress::GetStatsForTeam(int teamId) {
    const auto found = std::ranges::find(save.stats, teamId, &TeamStats::TeamId);
    return found == save.stats.end() ? nullptr : &*found;
}

namespace {

/// A role's relative odds of scoring (`goals`) and assisting (`assists`) in a simulated match. The squad is sorted from
/// attackers to goalkeepers; `end` is the index after the last footballer with this role.
struct SquadRole {
    size_t end;
    TeamPositionType role;
    int goals, assists;
};
constexpr SquadRole kSquadRoles[] = {{2, TeamPositionType::Attacker, 8, 2},
                                     {6, TeamPositionType::Midfielder, 3, 3},
                                     {10, TeamPositionType::Defender, 1, 1},
                                     {SIZE_MAX, TeamPositionType::Goalkeeper, 0, 0}};

/// Rounds halves to even.
int RoundToInt(float value) { return int(std::nearbyint(value)); }

/// Distributes `count` goals or assists randomly among footballers with these `weights`. Returns the number for each
/// footballer.
std::vector<int> DistributeRandomly(int count, const std::vector<int>& weights) {
    std::vector<int> counts(weights.size());
    const int sum = std::accumulate(weights.begin(), weights.end(), 0);
    for (int i = 0; sum > 0 && i < count; ++i) {
        int drawn = World::Get().random.Range(0, sum);
        size_t index = 0;
        while (drawn >= weights[index]) drawn -= weights[index++];
        ++counts[index];
    }
    return counts;
}

}  // namespace

void RealCareerProgress::AddRandomStatsToTeam(int teamId, int scored, int conceded) {
    TeamStats* teamStats = GetStatsForTeam(teamId);
    if (!teamStats) return;
    constexpr float kFewestAssists = 0.5f, kMostAssists = 1.5f;          // per goal
    constexpr float kFewestSaves = 60 / 40.0f, kMostSaves = 75 / 25.0f;  // per goal conceded
    Random& random = World::Get().random;
    const int assistCount =
        random.Range(RoundToInt(float(scored) * kFewestAssists), RoundToInt(float(scored) * kMostAssists) + 1);
    const int saves = RoundToInt(random.Range(float(conceded) * kFewestSaves, float(conceded) * kMostSaves));
    std::vector<std::pair<TeamPositionType, PlayerStats*>> playerStats;
    std::vector<int> goalWeights, assistWeights;
    size_t index = 0;
    for (const TeamPlayerDefinition* player : Database::Get<PlayerDatabase>().GetPlayersByTeamId(teamId, true)) {
        const SquadRole& squadRole = *std::ranges::upper_bound(kSquadRoles, index++, {}, &SquadRole::end);
        PlayerStats* stats = teamStats->GetStatsForPlayer(player->playerId);
        if (!stats) continue;
        playerStats.emplace_back(squadRole.role, stats);
        goalWeights.push_back(squadRole.goals);
        assistWeights.push_back(squadRole.assists);
    }
    const std::vector<int> goals = DistributeRandomly(scored, goalWeights),
                           assists = DistributeRandomly(assistCount, assistWeights);
    for (size_t i = 0; i < playerStats.size(); ++i) {
        const auto& [role, stats] = playerStats[i];
        stats->AddMatchStats(goals[i], assists[i], 0, true);
        stats->AddRating({.role = role,
                          .outcome = OutcomeOf(scored, conceded),
                          .teamGA = conceded,
                          .teamGF = scored,
                          .assists = assists[i],
                          .goals = goals[i],
                          .gkSaves = saves});
    }
}

/// If several footballers share the highest value, returns the first one in the order of the league table. If all
/// values are 0, returns the last one.
auto RealCareerProgress::GetBestPlayer(Stat stat, int clubId) const -> BestPlayer {
    const auto scoreOf = [stat](const PlayerStats& stats) {
        return stat == Stat::Goals ? stats.Goals() : stat == Stat::Assists ? stats.Assists() : stats.Hattricks();
    };
    BestPlayer best;
    for (const RealCareerProgressTeam& team : MyLeague().teams) {
        const TeamStats* teamStats = const_cast<RealCareerProgress*>(this)->GetStatsForTeam(team.clubId);
        if (!teamStats || (clubId != 0 && team.clubId != clubId)) continue;
        for (const TeamPlayerDefinition* player : Database::Get<PlayerDatabase>().GetPlayersByTeamId(team.clubId)) {
            const PlayerStats* stats = teamStats->GetStatsForPlayer(player->playerId);
            if (stats && (best.score == 0 || scoreOf(*stats) > best.score)) best = {player, scoreOf(*stats)};
        }
    }
    return best;
}

// ---- The club's badges, balls and kits ----

InsertionOrderedMap<RealCareerCosmeticSimple>* RealCareerProgress::UnlockedCosmetics(
    RealCareerCosmeticDefinitionType type) {
    switch (type) {
        case RealCareerCosmeticDefinitionType::Logos:
            return &save.unlockedLogos;
        case RealCareerCosmeticDefinitionType::Balls:
            return &save.unlockedBalls;
        case RealCareerCosmeticDefinitionType::PlayerKits:
            return &save.unlockedPlayerKits;
        case RealCareerCosmeticDefinitionType::GoalieKits:
            return &save.unlockedGoalieKits;
        default:
            return nullptr;
    }
}

int* RealCareerProgress::UsedCosmeticId(RealCareerCosmeticDefinitionType type, bool isHomeKit) {
    switch (type) {
        case RealCareerCosmeticDefinitionType::Logos:
            return &save.usedLogoId;
        case RealCareerCosmeticDefinitionType::Balls:
            return &save.usedBallId;
        case RealCareerCosmeticDefinitionType::PlayerKits:
            return isHomeKit ? &save.usedPlayerKitHomeId : &save.usedPlayerKitAwayId;
        case RealCareerCosmeticDefinitionType::GoalieKits:
            return &save.usedGoalieKitId;
        default:
            return nullptr;
    }
}

bool RealCareerProgress::IsCosmeticUnlocked(int id, RealCareerCosmeticDefinitionType type) const {
    const auto* owned = const_cast<RealCareerProgress*>(this)->UnlockedCosmetics(type);
    return owned && owned->Find(id);
}

void RealCareerProgress::AddCosmetic(int id, RealCareerCosmeticDefinitionType type) {
    auto* owned = UnlockedCosmetics(type);
    if (owned && !owned->Find(id)) (*owned)[id] = {id, type};
}

bool RealCareerProgress::AddShopKit(int shopId) {
    bool isNew = false;
    for (const RealCareerCosmeticDefinition& item : Database::Get<RealCareerDatabase>().playerKits) {
        if (!item.fromShop || item.shopId != shopId || IsCosmeticUnlocked(item.id, item.type)) continue;
        AddCosmetic(item.id, item.type);
        isNew = true;
    }
    return isNew;
}

int RealCareerProgress::GetUsedCosmeticIdByType(RealCareerCosmeticDefinitionType type, bool isHomeKit) const {
    const int* used = const_cast<RealCareerProgress*>(this)->UsedCosmeticId(type, isHomeKit);
    return used ? *used : 1;
}
void RealCareerProgress::SetUsedCosmeticIdByType(int id, RealCareerCosmeticDefinitionType type, bool isHomeKit) {
    if (int* used = UsedCosmeticId(type, isHomeKit)) *used = id;
}

void RealCareerProgress::SetCurrentKit(KitType type, int kitId, bool doSave) {
    save.kitType = type;
    save.alternativeKitId = kitId;
    if (doSave) RealCareer::Save();
}
void RealCareerProgress::GetCurrentKit(KitType& type, int& kitId) const {
    type = save.kitType;
    kitId = save.alternativeKitId;
}

}  // namespace Corvane::KeldarFootball
