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
    /// Replaces the points of an earlier attempt at a level with those of the new attempt.
    void ResetPoints(int oldPoints, int newPoints);
    /// Simulates an AI opponent's attempt at a level, which earns one to three stars.
    void PlayRandom(const BaseChallengeDefinition& level);
};

/// The leaderboard of the daily challenges, with the player and ten AI opponents. Points accumulate until the player
/// moves up a division.
struct DailyChallengeProgressLadder {
    static void Describe(Type<DailyChallengeProgressLadder>& type);
    static constexpr int kParticipantCount = 11, kMaxDivision = 4;
    /// The AI opponents' head start, in cycles of daily challenges per division. There is none in the lowest division
    /// (0).
    static constexpr int kOpponentHeadStartCycles = 2;

    std::vector<DailyChallengeProgressLadderItem> items;  ///< leader first
    int currentDivision = 0;

    DailyChallengeProgressLadderItem& Player();
    const DailyChallengeProgressLadderItem& Player() const {
        return const_cast<DailyChallengeProgressLadder&>(*this).Player();
    }
    bool IsPlayerLeading() const { return !items.empty() && items.front().isPc; }
    /// The player's position, from 1.
    int PlayerPosition() const { return int(&Player() - items.data()) + 1; }
    bool IsValid() const;

    /// Creates the leaderboard for the player's current division. The AI opponents have already played the first level.
    void Create(const std::string& playerName, std::span<const BaseChallengeDefinition* const> levels);
    /// Simulates attempts at `level` for all AI opponents who haven't played this round yet. `round` starts at 1.
    void PlayRound(int round, const BaseChallengeDefinition& level);
    void ResetRounds();
    /// Replaces the participant in first place with a new AI opponent, who has no points.
    void ReplaceLeaderWithNewOpponent();
    void Sort();

private:
    void AddOpponent();
};

}  // namespace Corvane::KeldarFootball
