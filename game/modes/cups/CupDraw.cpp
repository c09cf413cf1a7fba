#include "game/modes/cups/CupDraw.h"

#include "game/catalogue/AutoPlay.h"
#include "game/catalogue/TeamDatabase.h"
#include "game/foundation/app/Utils.h"
#include "game/modes/SeasonGroups.h"

namespace Corvane::KeldarFootball {

namespace {

// ---- Groups ----

SeasonTable PlayGroup(const Cup& cup, int number, int team, std::span<const SeasonScheduleGame> playerGames) {
    const std::vector<int> ids = cup.Groups()[number - 1]->Teams();
    SeasonProgressGroup group(number, int(ids.size()), cup.HasTwoLegs() ? 2 : 1);
    for (const int id : ids) group.AddTeam(id);
    for (SeasonScheduleGame& game : group.Scheduler().GetAllGamesUntil(group.Scheduler().NumRounds())) {
        if (!game.HasTeam(team)) group.AutoPlayGame(game);
    }
    for (const SeasonScheduleGame& game : playerGames) group.ApplyGameResult(game);
    group.Sort();
    return group.Teams();
}

// ---- First knockout round ----

/// Assigns the four best third-placed teams to group winners, in cups with six groups. `groups` names the groups of
/// these teams. `opponents` lists the same groups in the order of their opponents: the winners of groups B, C, E and F.
struct ThirdPlaces {
    std::string_view groups, opponents;
};
constexpr std::string_view kWinnersMeetingThirds = "BCEF";
constexpr ThirdPlaces kThirdPlaces[] = {
    {"ABCD", "ADBC"}, {"ABCE", "AEBC"}, {"ABCF", "AFBC"}, {"ABDE", "DEAB"}, {"ABDF", "DFAB"},
    {"ABEF", "EFBA"}, {"ACDE", "EDCA"}, {"ACDF", "FDCA"}, {"ACEF", "EFCA"}, {"ADEF", "EFDA"},
    {"BCDE", "EDBC"}, {"BCDF", "FDCB"}, {"BCEF", "FECB"}, {"BDEF", "FEDB"}, {"CDEF", "FEDC"},
};

/// The group whose third-placed team plays the winner of group `winner`.
char GroupOfThird(const std::vector<SeasonTable>& groups, char winner) {
    SeasonTable thirds;
    for (const SeasonTable& group : groups) thirds.push_back(group[2]);
    SortTable(thirds);
    std::string advancingGroups;
    for (size_t i = 0; i < kWinnersMeetingThirds.size(); ++i) advancingGroups += char('A' + thirds[i].groupNum - 1);
    std::ranges::sort(advancingGroups);
    const ThirdPlaces& pairing =
        *std::ranges::find(kThirdPlaces, std::string_view(advancingGroups), &ThirdPlaces::groups);
    return pairing.opponents[kWinnersMeetingThirds.find(winner)];
}

/// The teams of the first knockout round, seeded by their positions in the groups. The first team plays the second, the
/// third plays the fourth, and so on.
std::vector<int> SeedByGroupPositions(const Cup& cup, const std::vector<SeasonTable>& groups) {
    std::vector<int> seeds;
    for (size_t i = 0; i < cup.bracket.size(); i += 2) {
        if (cup.bracket[i] == ' ') ++i;
        const char position = cup.bracket[i], group = cup.bracket[i + 1];
        const char sourceGroup = position == '3' ? GroupOfThird(groups, group) : group;
        seeds.push_back(groups[size_t(sourceGroup - 'A')][size_t(position - '1')].clubId);
    }
    return seeds;
}

/// Draws the first knockout round. Each group winner plays a runner-up, preferably from another group and association.
std::vector<int> SeedRandomly(const std::vector<SeasonTable>& groups) {
    SeasonTable winners, runnersUp;
    for (const SeasonTable& group : groups) winners.push_back(group[0]), runnersUp.push_back(group[1]);
    Utils::Reshuffle(std::span(winners));
    Utils::Reshuffle(std::span(runnersUp));
    const auto associationOf = [&teams = Database::Get<TeamDatabase>()](const SeasonProgressTeam& row) {
        const TeamDefinition* team = teams.GetTeamById(row.clubId);
        return team ? team->association : UEFAAssociation::Unknown;
    };
    std::vector<int> seeds;
    for (const SeasonProgressTeam& winner : winners) {
        const auto isPreferred = [&](const SeasonProgressTeam& runnerUp) {
            return runnerUp.groupNum != winner.groupNum && associationOf(runnerUp) != associationOf(winner);
        };
        auto opponent = std::ranges::find_if(runnersUp, isPreferred);
        if (opponent == runnersUp.end()) opponent = runnersUp.begin();
        seeds.push_back(winner.clubId);
        seeds.push_back(opponent->clubId);
        runnersUp.erase(opponent);
    }
    return seeds;
}

// ---- Ties ----

CupTie PlayTie(int round, int first, int second, int team) {
    CupTie tie{.round = round, .firstTeamId = first, .secondTeamId = second};
    if (first == team || second == team) {
        tie.winnerId = team;
        return tie;
    }
    Score score;
    while (score.IsTied() && Utils::AutoPlayGame(first, second, score.home, score.away)) {
    }
    tie.score = score;
    tie.winnerId = score.home > score.away ? first : second;
    return tie;
}

}  // namespace

int CupDraw::OpponentOf(int team, int round) const {
    for (const CupTie& tie : ties) {
        if (tie.round != round) continue;
        if (tie.firstTeamId == team) return tie.secondTeamId;
        if (tie.secondTeamId == team) return tie.firstTeamId;
    }
    return 0;
}

CupDraw SimulateCup(const Cup& cup, int team, std::span<const SeasonScheduleGame> playerGames) {
    CupDraw draw;
    const int groups = int(cup.Groups().Groups().size());
    for (int number = 1; number <= groups; ++number) draw.groups.push_back(PlayGroup(cup, number, team, playerGames));
    std::vector<int> teams = cup.HasTwoLegs() ? SeedRandomly(draw.groups) : SeedByGroupPositions(cup, draw.groups);
    for (int round = 0; teams.size() > 1; ++round) {
        if (round > 0 && cup.HasTwoLegs()) Utils::Reshuffle(std::span(teams));
        std::vector<int> winners;
        for (size_t i = 0; i + 1 < teams.size(); i += 2) {
            winners.push_back(draw.ties.emplace_back(PlayTie(round, teams[i], teams[i + 1], team)).winnerId);
        }
        teams = std::move(winners);
    }
    return draw;
}

}  // namespace Corvane::KeldarFootball
