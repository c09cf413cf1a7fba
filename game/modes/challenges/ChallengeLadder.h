#pragma once

#include "game/catalogue/modes/Levels.h"

namespace Corvane::KeldarFootball {

/// A participant on the leaderboard of the daily challenges.
struct DailyChallengeProgressLadderItem {
    static void Describe(Type<DailyChallengeProgressLadderItem>& type);
    std::string playerName;
    int points = 0;
    bool isPc = false;    ///< true for the player
    int aiThreshold = 0;  ///< skill of an AI opponent, 0 to 100
    int roundNum = 0;     ///< number of levels played in the current cycle

    void AddPoints(int amount, bool countRound);
    /// Replaces the points for a level that was played again.
    void ResetPoints(int oldPoints, int newPoints);
    /// Simulates a round for an AI opponent, who gets one to three stars.
    void PlayRandom(const BaseChallengeDefinition& level);
};

/// The leaderboard of the daily challenges: the player and ten AI opponents. Points carry over from cycle to cycle,
/// until the player moves up a division.
struct DailyChallengeProgressLadder {
    static void Describe(Type<DailyChallengeProgressLadder>& type);
    static constexpr int kParticipantCount = 11, kMaxDivision = 4;
    /// When the player joins a division, the opponents have already played this many cycles for each division below it.
    static constexpr int kHeadStartCycles = 2;

    std::vector<DailyChallengeProgressLadderItem> items;  ///< leader first
    int currentDivision = 0;

    DailyChallengeProgressLadderItem& Player();
    const DailyChallengeProgressLadderItem& Player() const {
        return const_cast<DailyChallengeProgressLadder&>(*this).Player();
    }
    bool PlayerLeads() const { return !items.empty() && items.front().isPc; }
    /// The player's position, from 1.
    int PlayerPosition() const { return int(&Player() - items.data()) + 1; }
    bool IsValid() const;

    /// Creates new opponents for the player's current division, who have already played the first of these levels.
    void Create(const std::string& playerName, std::span<const BaseChallengeDefinition* const> levels);
    /// Simulates a round, counted from 1, for all opponents who have not played it yet.
    void PlayRound(int round, const BaseChallengeDefinition& level);
    void ResetRounds();
    /// Replaces the leader with a new opponent without points.
    void ReplaceLeader();
    void Sort();

private:
    void AddOpponent();
};

}  // namespace Corvane::KeldarFootball
