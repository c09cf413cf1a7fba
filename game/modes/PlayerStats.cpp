#include "game/modes/PlayerStats.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr double kMinRating = 1, kMaxRating = 10;

/// The rating points that a footballer gets for each event, depending on his role.
struct RatingWeights {
    TeamPositionType role;
    double cleanSheet, teamGoal, conceded, assist, goal, save;
};
constexpr RatingWeights kRatingWeights[] = {
    {TeamPositionType::Goalkeeper, 1, 0.15, 0.5, 1, 1, 0.1},
    {TeamPositionType::Defender, 0.75, 0.25, 0.4, 0.25, 0.5, 0},
    {TeamPositionType::Midfielder, 0.5, 0.35, 0.3, 0.5, 0.4, 0},
    {TeamPositionType::Attacker, 0.25, 0.4, 0.2, 0.5, 0.75, 0},
};

double ResultPoints(MatchOutcome outcome) {
    return outcome == MatchOutcome::Won ? 6 : outcome == MatchOutcome::Lost ? 2 : 4;
}

double ComputeRating(const PlayerStats::MatchPerformance& match) {
    const double result = ResultPoints(match.outcome);
    const auto* weights = std::ranges::find(kRatingWeights, match.role, &RatingWeights::role);
    if (weights == std::end(kRatingWeights)) return result;
    return result + (match.teamGA == 0 ? weights->cleanSheet : 0) + match.teamGF * weights->teamGoal -
           match.teamGA * weights->conceded + match.assists * weights->assist + match.goals * weights->goal +
           match.gkSaves * weights->save;
}

/// Converts a rating to thousandths, rounding halves to even.
double ToThousandths(double rating) { return std::nearbyint(rating * 1000); }

}  // namespace

// ---- Footballer ----

void PlayerStats::Describe(Type<PlayerStats>& type) {
    type.Fields<&PlayerStats::playerId, &PlayerStats::matchesPlayed, &PlayerStats::goals, &PlayerStats::assists,
                &PlayerStats::hattricks, &PlayerStats::avgRating, &PlayerStats::ownGoals>();
}

void PlayerStats::AddMatchStats(int newGoals, int newAssists, int newOwnGoals, bool addMatchesPlayed) {
    constexpr int kHattrick = 3;
    matchesPlayed += addMatchesPlayed;
    goals += newGoals;
    assists += newAssists;
    ownGoals += newOwnGoals;
    hattricks += newGoals / kHattrick;
}

float PlayerStats::AddRating(const MatchPerformance& performance) {
    if (matchesPlayed == 0) return float(kMinRating);
    const double rating = ToThousandths(std::clamp(ComputeRating(performance), kMinRating, kMaxRating));
    const double previousTotal = ToThousandths(double(avgRating)) * (matchesPlayed - 1);
    avgRating = float(std::nearbyint((rating + previousTotal) / matchesPlayed) / 1000);
    return float(rating / 1000);
}

// ---- Team ----

void TeamStats::Describe(Type<TeamStats>& type) {
    type.Fields<&TeamStats::teamId, &TeamStats::gameType, &TeamStats::playerStats>();
}

void TeamStats::AddPlayer(int playerId) { playerStats[playerId] = PlayerStats(playerId); }

bool TeamStats::AddMatch(const MatchReport& report, TeamSide side) {
    bool hasMember = false;
    for (const MatchReport::Footballer& footballer : report.footballers) {
        PlayerStats* stats = footballer.side == side ? GetStatsForPlayer(footballer.id) : nullptr;
        if (!stats) continue;
        stats->AddMatchStats(footballer.goals, footballer.assists, footballer.ownGoals, true);
        hasMember = true;
    }
    return hasMember;
}

bool TeamStats::AddMatchAndRatePlayers(const MatchReport& report, TeamSide side, ManOfTheMatch& manOfTheMatch) {
    const int scored = report.scoreWithoutShootout.GoalsOf(side),
              conceded = report.scoreWithoutShootout.home + report.scoreWithoutShootout.away - scored;
    const MatchOutcome outcome = OutcomeOf(scored, conceded);
    if (!AddMatch(report, side)) return false;
    for (const MatchReport::Footballer& footballer : report.footballers) {
        PlayerStats* stats = footballer.side == side ? GetStatsForPlayer(footballer.id) : nullptr;
        if (!stats) continue;
        const float rating = stats->AddRating({.role = footballer.role,
                                               .outcome = outcome,
                                               .teamGA = conceded,
                                               .teamGF = scored,
                                               .assists = footballer.assists,
                                               .goals = footballer.goals,
                                               .gkSaves = report.teamStats[size_t(side)].saves});
        const bool isBetter =
            rating > manOfTheMatch.rating || (rating == manOfTheMatch.rating && side == report.playerSide);
        if (outcome != MatchOutcome::Lost && isBetter) manOfTheMatch = {footballer.id, rating};
    }
    return true;
}

}  // namespace Corvane::KeldarFootball
