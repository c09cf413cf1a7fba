#include "game/modes/PlayerStats.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr double kLowest = 1, kHighest = 10;

/// The rating points for each event, by role.
struct Worth {
    TeamPositionType role;
    double cleanSheet, teamGoal, conceded, assist, goal, save;
};
constexpr Worth kWorth[] = {
    {TeamPositionType::Goalkeeper, 1, 0.15, 0.5, 1, 1, 0.1},
    {TeamPositionType::Defender, 0.75, 0.25, 0.4, 0.25, 0.5, 0},
    {TeamPositionType::Midfielder, 0.5, 0.35, 0.3, 0.5, 0.4, 0},
    {TeamPositionType::Attacker, 0.25, 0.4, 0.2, 0.5, 0.75, 0},
};

double WorthOfResult(MatchOutcome outcome) {
    return outcome == MatchOutcome::Won ? 6 : outcome == MatchOutcome::Lost ? 2 : 4;
}

double Rate(const PlayerStats::Match& match) {
    const double result = WorthOfResult(match.outcome);
    const auto* worth = std::ranges::find(kWorth, match.role, &Worth::role);
    if (worth == std::end(kWorth)) return result;
    return result + (match.teamGA == 0 ? worth->cleanSheet : 0) + match.teamGF * worth->teamGoal -
           match.teamGA * worth->conceded + match.assists * worth->assist + match.goals * worth->goal +
           match.gkSaves * worth->save;
}

/// Ratings have three decimals. They are rounded in thousandths, because halves are exact there and round to even.
double Thousandths(double rating) { return std::nearbyint(rating * 1000); }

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

float PlayerStats::AddRating(const Match& match) {
    if (matchesPlayed == 0) return float(kLowest);
    const double rating = Thousandths(std::clamp(Rate(match), kLowest, kHighest));
    const double earlier = Thousandths(double(avgRating)) * (matchesPlayed - 1);
    avgRating = float(std::nearbyint((rating + earlier) / matchesPlayed) / 1000);
    return float(rating / 1000);
}

// ---- Team ----

void TeamStats::Describe(Type<TeamStats>& type) {
    type.Fields<&TeamStats::teamId, &TeamStats::gameType, &TeamStats::playerStats>();
}

void TeamStats::AddPlayer(int playerId) { playerStats[playerId] = PlayerStats(playerId); }

bool TeamStats::AddMatch(const MatchReport& report, TeamSide side) {
    bool isKnown = false;
    for (const MatchReport::Footballer& man : report.footballers) {
        PlayerStats* stats = man.side == side ? GetStatsForPlayer(man.playerId) : nullptr;
        if (!stats) continue;
        stats->AddMatchStats(man.goals, man.assists, man.ownGoals, true);
        isKnown = true;
    }
    return isKnown;
}

bool TeamStats::AddCareerMatch(const MatchReport& report, TeamSide side, ManOfTheMatch& best) {
    const int scored = report.goals.Of(side), conceded = report.goals.home + report.goals.away - scored;
    const MatchOutcome outcome = OutcomeOf(scored, conceded);
    if (!AddMatch(report, side)) return false;
    for (const MatchReport::Footballer& man : report.footballers) {
        PlayerStats* stats = man.side == side ? GetStatsForPlayer(man.playerId) : nullptr;
        if (!stats) continue;
        const float rating = stats->AddRating({.role = man.role,
                                               .outcome = outcome,
                                               .teamGA = conceded,
                                               .teamGF = scored,
                                               .assists = man.assists,
                                               .goals = man.goals,
                                               .gkSaves = report.teams[size_t(side)].saves});
        const bool isBetter = rating > best.rating || (rating == best.rating && side == report.human);
        if (outcome != MatchOutcome::Lost && isBetter) best = {man.playerId, rating};
    }
    return true;
}

}  // namespace Corvane::KeldarFootball
