#include "game/modes/SeasonGroups.h"

#include "engine/base/Format.h"

namespace Corvane::KeldarFootball {

// ---- Group ----

SeasonProgressGroup::SeasonProgressGroup(int number, int teamCount, int legCount)
    : number(number), isOddNumberOfTeams(teamCount % 2 != 0), scheduler(teamCount + teamCount % 2, legCount) {}

void SeasonProgressGroup::AddTeam(int teamId) {
    if (IsFull()) return;
    SeasonProgressTeam& row = teams.emplace_back();
    row.clubId = teamId;
    row.groupNum = number;
    scheduler.AddTeam(teamId);
}

void SeasonProgressGroup::UpdateGroup(int myTeam) {
    const bool isMine = IsMyGroup(myTeam);
    AddTeam(0);
    games.clear();
    for (int round = 1; isMine && round <= scheduler.NumRounds(); ++round) {
        games.push_back(*scheduler.GetGameForRound(myTeam, round));
    }
}

bool SeasonProgressGroup::AllMatchesFinished() const {
    const int roundsWithoutMatch = isOddNumberOfTeams ? scheduler.NumRounds() / (scheduler.NumTeams() - 1) : 0;
    return std::ranges::all_of(teams, [&](const SeasonProgressTeam& row) {
        return row.clubId == 0 || row.NumMatches() >= scheduler.NumRounds() - roundsWithoutMatch;
    });
}

std::vector<SeasonScheduleGame> SeasonProgressGroup::AllGames() const {
    std::vector<SeasonScheduleGame> actualGames = games;
    std::erase_if(actualGames, [](const SeasonScheduleGame& game) { return game.IsDummy(); });
    return actualGames;
}

std::string SeasonProgressGroup::ToString() const {
    std::string text;
    for (const SeasonProgressTeam& row : teams) text += Format("{0}\n", row.clubId);
    return text;
}

// ---- All groups ----

SeasonProgressGroups::SeasonProgressGroups(int groupCount, int teamsPerGroup, int myTeam) : myTeam(myTeam) {
    for (int number = 1; number <= groupCount; ++number) groups.emplace_back(number, teamsPerGroup);
}

bool SeasonProgressGroups::AddTeam(int teamId) {
    SeasonProgressGroup& group = groups[nextGroupIndex];
    if (group.IsFull()) return false;
    group.AddTeam(teamId);
    nextGroupIndex = (nextGroupIndex + 1) % groups.size();
    return true;
}

void SeasonProgressGroups::Update() {
    for (SeasonProgressGroup& group : groups) group.UpdateGroup(myTeam);
}

const SeasonProgressGroup* SeasonProgressGroups::MyGroup(int teamId) const {
    const auto found = std::ranges::find_if(groups, [teamId](const auto& group) { return group.IsMyGroup(teamId); });
    return found == groups.end() ? nullptr : &*found;
}

bool SeasonProgressGroups::AutoPlayGame(SeasonScheduleGame& game) {
    const bool isKnown = game.group >= 1 && game.group <= int(groups.size());
    return isKnown && groups[size_t(game.group) - 1].AutoPlayGame(game);
}
bool SeasonProgressGroups::ApplyGameResult(const SeasonScheduleGame& game) {
    return std::ranges::any_of(groups, [&](SeasonProgressGroup& group) { return group.ApplyGameResult(game); });
}

std::vector<SeasonScheduleGame> SeasonProgressGroups::GetAllGamesUntil(int fromRound, int toRound, int teamId) const {
    std::vector<SeasonScheduleGame> games;
    const SeasonProgressGroup* ownGroup = MyGroup(teamId);
    const int rounds = ownGroup ? ownGroup->Scheduler().NumRounds() : 0;
    bool hasStarted = fromRound < 1;
    for (int round = std::max(fromRound, 1); round <= (toRound > 0 ? std::min(toRound, rounds) : rounds); ++round) {
        for (const SeasonProgressGroup& group : groups) {
            for (SeasonScheduleGame& game : group.Scheduler().GetGamesPerRound(round)) {
                const bool isOwnGame = game.HasTeam(teamId);
                if (isOwnGame && round == toRound) return games;
                game.group = group.GroupNum();
                if (hasStarted && !game.IsDummy()) games.push_back(game);
                hasStarted |= isOwnGame;
            }
        }
    }
    return games;
}

std::string SeasonProgressGroups::ToString() const {
    std::string text;
    for (const SeasonProgressGroup& group : groups)
        text += Format("Group {0}\n{1}", group.GroupNum(), group.ToString());
    return text;
}

}  // namespace Corvane::KeldarFootball
