#include "game/modes/career/RealCareerLeague.h"

namespace Corvane::KeldarFootball {

// ---- Club ----

void RealCareerProgressTeamMatch::Describe(Type<RealCareerProgressTeamMatch>& type) {
    type.Fields<&RealCareerProgressTeamMatch::wasHome, &RealCareerProgressTeamMatch::teamId,
                &RealCareerProgressTeamMatch::homeScore, &RealCareerProgressTeamMatch::awayScore>();
}

MatchOutcome RealCareerProgressTeamMatch::Outcome() const {
    return wasHome ? OutcomeOf(homeScore, awayScore) : OutcomeOf(awayScore, homeScore);
}

void RealCareerProgressTeam::Describe(Type<RealCareerProgressTeam>& type) {
    type.Fields<&RealCareerProgressTeam::clubId, &RealCareerProgressTeam::leagueId, &RealCareerProgressTeam::numWins,
                &RealCareerProgressTeam::numLoses, &RealCareerProgressTeam::numDraws,
                &RealCareerProgressTeam::goalsForward, &RealCareerProgressTeam::goalsAgainst,
                &RealCareerProgressTeam::matches>();
}

void RealCareerProgressTeam::ApplyGame(const SeasonScheduleGame& game) {
    if (!game.HasTeam(clubId)) return;
    SeasonProgressTeam::ApplyGame(game);
    const bool wasHome = clubId == game.homeTeamId;
    matches[NumMatches()] = {wasHome, wasHome ? game.awayTeamId : game.homeTeamId, game.homeScore, game.awayScore};
}

std::vector<MatchOutcome> RealCareerProgressTeam::RecentOutcomes(int maxCount) const {
    std::vector<MatchOutcome> results;
    for (int number = NumMatches(); number > 0 && int(results.size()) < maxCount; --number) {
        if (const RealCareerProgressTeamMatch* match = matches.Find(number)) results.push_back(match->Outcome());
    }
    return results;
}

void RealCareerProgressTeam::ResetStats() {
    numWins = numLoses = numDraws = goalsForward = goalsAgainst = 0;
    matches.Clear();
}

bool RealCareerProgressComparer::operator()(const RealCareerProgressTeam& a, const RealCareerProgressTeam& b) const {
    const auto sortKey = [](const RealCareerProgressTeam& row) {
        return std::tuple(row.NumPoints(), row.GoalDiff(), row.goalsForward, row.NumMatches(), -row.clubId);
    };
    return sortKey(a) > sortKey(b);
}

// ---- League ----

void RealCareerProgressLeague::Describe(Type<RealCareerProgressLeague>& type) {
    type.Fields<&RealCareerProgressLeague::leagueId, &RealCareerProgressLeague::teams>();
}

const RealCareerProgressTeam* RealCareerProgressLeague::GetTeamById(int clubId) const {
    const auto found = std::ranges::find(teams, clubId, &RealCareerProgressTeam::clubId);
    return found == teams.end() ? nullptr : &*found;
}
int RealCareerProgressLeague::GetPosition(int clubId) const {
    const RealCareerProgressTeam* team = GetTeamById(clubId);
    return team ? int(team - teams.data()) + 1 : 0;
}

std::vector<int> RealCareerProgressLeague::ClubIds() const {
    std::vector<int> ids;
    for (const RealCareerProgressTeam& team : teams) ids.push_back(team.clubId);
    return ids;
}

void RealCareerProgressLeague::RandomizePositions(int myClubId) {
    constexpr int kFirst = 3, kLast = 6;
    Random& random = World::Get().random;
    random.Shuffle(std::span(teams));
    if (myClubId == 0) return;
    const int newIndex = random.Range(kFirst, kLast + 1), currentIndex = GetPosition(myClubId) - 1;
    if (currentIndex < kFirst || currentIndex > kLast) std::swap(teams[size_t(currentIndex)], teams[size_t(newIndex)]);
}

}  // namespace Corvane::KeldarFootball
