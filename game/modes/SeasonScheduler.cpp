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

bool SeasonScheduleGame::Fits(const std::optional<SeasonScheduleGame>& planned) const {
    return planned && planned->round == round && planned->homeTeamId == homeTeamId &&
           planned->awayTeamId == awayTeamId && std::min(homeScore, awayScore) >= 0;
}

SeasonScheduleGame* GameOfRound(std::vector<SeasonScheduleGame>& games, int round) {
    return round >= 1 && round <= int(games.size()) ? &games[size_t(round) - 1] : nullptr;
}
const SeasonScheduleGame* NextUnplayed(const std::vector<SeasonScheduleGame>& games) {
    const auto next = std::ranges::find(games, false, &SeasonScheduleGame::wasPlayed);
    return next == games.end() ? nullptr : &*next;
}

void SeasonScheduler::Describe(Type<SeasonScheduler>& type) {
    type.Fields<&SeasonScheduler::numTeams, &SeasonScheduler::numMutualMatches, &SeasonScheduler::idToSlot,
                &SeasonScheduler::slotToId>();
}

// ---- Slots ----

void SeasonScheduler::AddTeam(int id) {
    const int slot = int(slotToId.Size());
    if (slot >= numTeams) return;
    slotToId[slot] = id;
    idToSlot[id] = slot;
}

void SeasonScheduler::SetTeams(std::span<const int> ids) {
    slotToId.Clear();
    idToSlot.Clear();
    for (const int id : ids) AddTeam(id);
}

bool SeasonScheduler::IsSound() const {
    const bool isPossible = numTeams > 1 && numTeams % 2 == 0 && (numMutualMatches == 1 || numMutualMatches == 2);
    if (!isPossible || int(slotToId.Size()) != numTeams || int(idToSlot.Size()) != numTeams) return false;
    return std::ranges::all_of(slotToId, [this](const auto& seat) {
        const int* slot = idToSlot.Find(seat.second);
        return seat.first >= 0 && seat.first < numTeams && slot && *slot == seat.first;
    });
}

int SeasonScheduler::TeamAt(int slot) const {
    const int* id = slotToId.Find(slot);
    return id ? *id : 0;
}

/// The second leg repeats the pairings of the first.
int SeasonScheduler::SlotForRound(int slot, int round) const {
    return slot == 0 ? 0 : (slot + round - 2) % (numTeams - 1) + 1;
}

// ---- Games ----

std::vector<SeasonScheduleGame> SeasonScheduler::GetGamesPerRound(int round) const {
    std::vector<SeasonScheduleGame> games;
    for (int i = 0; i < numTeams / 2; ++i) {
        const int home = SlotForRound(i, round), away = SlotForRound(numTeams - 1 - i, round);
        games.emplace_back(round, TeamAt(home), TeamAt(away));
    }
    return games;
}

std::optional<SeasonScheduleGame> SeasonScheduler::GetGameForRound(int team, int round) const {
    if (!Has(team)) return {};
    const bool isEven = round % 2 == 0;
    for (const SeasonScheduleGame& game : GetGamesPerRound(round)) {
        if (!game.Has(team)) continue;
        const bool isFirst = game.homeTeamId == team;
        const int other = isFirst ? game.awayTeamId : game.homeTeamId;
        return isFirst == isEven ? SeasonScheduleGame(round, team, other) : SeasonScheduleGame(round, other, team);
    }
    return {};
}

std::vector<SeasonScheduleGame> SeasonScheduler::GetAllGamesUntil(int round) const {
    std::vector<SeasonScheduleGame> games;
    for (int i = 1; i <= std::clamp(round, 1, NumRounds()); ++i)
        std::ranges::copy(GetGamesPerRound(i), std::back_inserter(games));
    return games;
}

std::vector<SeasonScheduleGame> SeasonScheduler::GetAllGamesUntil(const SeasonScheduleGame* from,
                                                                  const SeasonScheduleGame* to, int team) const {
    std::vector<SeasonScheduleGame> games;
    const int first = from ? from->round : 1, last = to ? to->round : first;
    bool hasBegun = !from;
    for (int round = first; round <= last; ++round) {
        for (const SeasonScheduleGame& game : GetGamesPerRound(round)) {
            const bool isHis = game.Has(team);
            if (isHis && to && round == last) return games;
            if (hasBegun && !(isHis && from && round == first)) games.push_back(game);
            hasBegun |= isHis;
        }
    }
    return games;
}

}  // namespace Corvane::KeldarFootball
