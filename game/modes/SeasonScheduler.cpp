#include "game/modes/SeasonScheduler.h"

namespace Corvane::KeldarFootball {

void SeasonScheduleGame::Describe(Type<SeasonScheduleGame>& type) {
    type.Fields<&SeasonScheduleGame::round, &SeasonScheduleGame::homeTeamId, &SeasonScheduleGame::awayTeamId,
                &SeasonScheduleGame::homeScore, &SeasonScheduleGame::awayScore, &SeasonScheduleGame::wasPlayed>();
}

void SeasonScheduleGame::SetScore(int home, int away) {
    homeScore = home;
    awayScore = away;
    wasPlayed = true;
}

bool SeasonScheduleGame::IsSameFixture(const std::optional<SeasonScheduleGame>& fixture) const {
    return fixture && fixture->round == round && fixture->homeTeamId == homeTeamId &&
           fixture->awayTeamId == awayTeamId && std::min(homeScore, awayScore) >= 0;
}

SeasonScheduleGame* FindGameByRound(std::vector<SeasonScheduleGame>& games, int round) {
    return round >= 1 && round <= int(games.size()) ? &games[size_t(round) - 1] : nullptr;
}
const SeasonScheduleGame* NextUnplayedGame(const std::vector<SeasonScheduleGame>& games) {
    const auto next = std::ranges::find(games, false, &SeasonScheduleGame::wasPlayed);
    return next == games.end() ? nullptr : &*next;
}

void SeasonScheduler::Describe(Type<SeasonScheduler>& type) {
    type.Fields<&SeasonScheduler::numTeams, &SeasonScheduler::numMutualMatches, &SeasonScheduler::idToSlot,
                &SeasonScheduler::slotToId>();
}

// ---- Slots ----

void SeasonScheduler::AddTeam(int teamId) {
    const int slot = int(slotToId.Size());
    if (slot >= numTeams) return;
    slotToId[slot] = teamId;
    idToSlot[teamId] = slot;
}

void SeasonScheduler::SetTeams(std::span<const int> teamIds) {
    slotToId.Clear();
    idToSlot.Clear();
    for (const int teamId : teamIds) AddTeam(teamId);
}

bool SeasonScheduler::IsValid() const {
    const bool isPossible = numTeams > 1 && numTeams % 2 == 0 && (numMutualMatches == 1 || numMutualMatches == 2);
    if (!isPossible || int(slotToId.Size()) != numTeams || int(idToSlot.Size()) != numTeams) return false;
    return std::ranges::all_of(slotToId, [this](const auto& entry) {
        const int* slot = idToSlot.Find(entry.second);
        return entry.first >= 0 && entry.first < numTeams && slot && *slot == entry.first;
    });
}

int SeasonScheduler::TeamIdAt(int slot) const {
    const int* id = slotToId.Find(slot);
    return id ? *id : 0;
}

/// Rotates all slots except the first. The rotation repeats every `numTeams - 1` rounds, so the second leg has the same
/// pairings as the first.
int SeasonScheduler::SlotForRound(int slot, int round) const {
    return slot == 0 ? 0 : (slot + round - 2) % (numTeams - 1) + 1;
}

// ---- Games ----

std::vector<SeasonScheduleGame> SeasonScheduler::GetGamesPerRound(int round) const {
    std::vector<SeasonScheduleGame> games;
    for (int i = 0; i < numTeams / 2; ++i) {
        const int home = SlotForRound(i, round), away = SlotForRound(numTeams - 1 - i, round);
        games.emplace_back(round, TeamIdAt(home), TeamIdAt(away));
    }
    return games;
}

std::optional<SeasonScheduleGame> SeasonScheduler::GetGameForRound(int teamId, int round) const {
    if (!HasTeam(teamId)) return {};
    const bool isEven = round % 2 == 0;
    for (const SeasonScheduleGame& game : GetGamesPerRound(round)) {
        if (!game.HasTeam(teamId)) continue;
        const bool isListedFirst = game.homeTeamId == teamId;
        const int opponent = isListedFirst ? game.awayTeamId : game.homeTeamId;
        return isListedFirst == isEven ? SeasonScheduleGame(round, teamId, opponent)
                                       : SeasonScheduleGame(round, opponent, teamId);
    }
    return {};
}

std::vector<SeasonScheduleGame> SeasonScheduler::GetAllGamesUntil(int round) const {
    std::vector<SeasonScheduleGame> games;
    for (int i = 1; i <= std::clamp(round, 1, NumRounds()); ++i)
        std::ranges::copy(GetGamesPerRound(i), std::back_inserter(games));
    return games;
}

std::vector<SeasonScheduleGame> SeasonScheduler::GetAllGamesUntil(const SeasonScheduleGame* fromGame,
                                                                  const SeasonScheduleGame* toGame, int teamId) const {
    std::vector<SeasonScheduleGame> games;
    const int firstRound = fromGame ? fromGame->round : 1, lastRound = toGame ? toGame->round : firstRound;
    bool hasStarted = !fromGame;
    for (int round = firstRound; round <= lastRound; ++round) {
        for (const SeasonScheduleGame& game : GetGamesPerRound(round)) {
            const bool isOwnGame = game.HasTeam(teamId);
            if (isOwnGame && toGame && round == lastRound) return games;
            if (hasStarted && !(isOwnGame && fromGame && round == firstRound)) games.push_back(game);
            hasStarted |= isOwnGame;
        }
    }
    return games;
}

}  // namespace Corvane::KeldarFootball
