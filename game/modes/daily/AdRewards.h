#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Rewards the player with coins for watching video ads. Each of the five videos in a cycle pays more than the
/// previous one. The cycle restarts an hour after the last video watched.
class AdRewards {
public:
    static constexpr std::array kRewards{100, 200, 300, 400, 500};
    static constexpr int kStageCount = int(kRewards.size());
    static constexpr int kCycleSeconds = 3600;
    static constexpr std::string_view TimerKey = "rewardedAdCycleTimer", StageKey = "rewardedAdCycleStage";

    /// Loads the saved state. Resets it if it is invalid.
    void Load();
    /// Restarts the cycle if an hour has passed since the last video. Returns true if it was restarted.
    bool RestartIfExpired();

    /// The number of videos that the player has watched in this cycle.
    int Stage() const { return stage; }
    bool IsFinished() const { return stage == kStageCount; }
    /// The coins for the next video, or 0 after the last one.
    int NextReward() const { return IsFinished() ? 0 : kRewards[size_t(stage)]; }
    /// Seconds until the cycle restarts, or 0 if it has not started.
    int SecondsLeft() const;

    /// Call this after the player has watched a video to the end. Pays the reward and returns the coins.
    int Claim();

private:
    static int64_t Now();
    void Save() const;

    int stage = 0;
    int64_t restartTime = 0;  ///< when the cycle restarts, in UTC seconds
};

}  // namespace Corvane::KeldarFootball
