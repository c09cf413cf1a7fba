#include "game/modes/challenges/ChallengeLadder.h"

#include "engine/base/Text.h"
#include "game/catalogue/modes/DailyChallengeDatabase.h"

namespace Corvane::KeldarFootball {

using Item = DailyChallengeProgressLadderItem;

void Item::Describe(Type<Item>& type) {
    type.Fields<&Item::playerName, &Item::points, &Item::isPc, &Item::aiThreshold, &Item::roundNum>();
}

void DailyChallengeProgressLadder::Describe(Type<DailyChallengeProgressLadder>& type) {
    type.Fields<&DailyChallengeProgressLadder::items, &DailyChallengeProgressLadder::currentDivision>();
}

// ---- Participant ----

void Item::AddPoints(int amount, bool countRound) {
    points += amount;
    roundNum += countRound;
}

void Item::ResetPoints(int oldPoints, int newPoints) { points = std::max(points - oldPoints, 0) + newPoints; }

void Item::PlayRandom(const BaseChallengeDefinition& level) {
    constexpr int kMaxChance = 100, kTwoStarBonus = 10;
    if (isPc) return;
    const auto succeeds = [](int chance) { return World::Get().random.Range(0, kMaxChance + 1) <= chance; };
    const int rank = succeeds(aiThreshold)                                                         ? 2
                     : succeeds(std::min(aiThreshold, kMaxChance - kTwoStarBonus) + kTwoStarBonus) ? 1
                                                                                                   : 0;
    AddPoints(level.GetRankScore(rank), true);
}

// ---- Leaderboard ----

Item& DailyChallengeProgressLadder::Player() { return *std::ranges::find(items, true, &Item::isPc); }

bool DailyChallengeProgressLadder::IsValid() const {
    return int(items.size()) == kParticipantCount && std::ranges::count(items, true, &Item::isPc) == 1 &&
           currentDivision >= 0 && currentDivision <= kMaxDivision;
}

/// Adds an AI opponent with an unused name, or without a name if all names are taken.
void DailyChallengeProgressLadder::AddOpponent() {
    constexpr int kSkill = 50;
    std::vector<std::string> unusedNames = Database::Get<LadderNameDatabase>().names;
    std::erase_if(unusedNames,
                  [this](const std::string& name) { return std::ranges::count(items, name, &Item::playerName); });
    const int index = World::Get().random.Range(0, int(unusedNames.size()));
    items.push_back({.playerName = unusedNames.empty() ? "" : unusedNames[size_t(index)], .aiThreshold = kSkill});
}

void DailyChallengeProgressLadder::Create(const std::string& playerName,
                                          std::span<const BaseChallengeDefinition* const> levels) {
    items.clear();
    const Item player{.playerName = playerName, .isPc = true};
    // In higher divisions, the AI opponents play a few rounds before the player joins.
    if (currentDivision == 0) items.push_back(player);
    while (int(items.size()) < kParticipantCount) AddOpponent();
    for (int cycle = currentDivision * kOpponentHeadStartCycles; cycle > 0; --cycle) {
        for (size_t i = 0; i < levels.size(); ++i) PlayRound(int(i) + 1, *levels[i]);
        Sort();
        items.erase(items.begin());
        ResetRounds();
        cycle > 1 ? AddOpponent() : items.push_back(player);
    }
    if (!levels.empty()) PlayRound(1, *levels.front());
    Sort();
}

void DailyChallengeProgressLadder::PlayRound(int round, const BaseChallengeDefinition& level) {
    for (Item& item : items) {
        if (item.roundNum < round) item.PlayRandom(level);
    }
}

void DailyChallengeProgressLadder::ResetRounds() {
    for (Item& item : items) item.roundNum = 0;
}

void DailyChallengeProgressLadder::ReplaceLeaderWithNewOpponent() {
    items.erase(items.begin());
    AddOpponent();
}

/// Sorts by points. In case of a tie, the player comes first, followed by the opponents in alphabetical order.
void DailyChallengeProgressLadder::Sort() {
    std::ranges::stable_sort(items, [](const Item& a, const Item& b) {
        if (a.points != b.points) return a.points > b.points;
        if (a.isPc != b.isPc) return a.isPc;
        return CompareTexts(a.playerName, b.playerName) < 0;
    });
}

}  // namespace Corvane::KeldarFootball
