#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

enum class AnalyticsGameMode { Unknown, Basics, QuickMatch, Career, DailyChallenge, Copa, LoC, Euro, Qatar };
enum class AnalyticsGameState { Start, Complete, Fail, Quit };
enum class AnalyticsRateDialogState { Show, Cancel, Rate };
enum class AnalyticsAdCompleteContext {
    Unknown,
    Level,
    MatchHalf,
    MatchEnd,
    LevelSkip,
    DailyQuestsDouble,
    CareerDouble,
    RewardedAdCycle,
};
enum class AnalyticsCosmeticContext { Shop, Career };
enum class AnalyticsCosmeticType { Unknown, Logo, Ball, PlayerKit, GoalieKit, Gloves, Boots, Energy };
enum class AnalyticsFiles { SaveFail, LoadFail };

/// Which groups of analytics events are enabled.
struct EnabledEventGroups {
    bool gameplay = false, general = false, cosmetics = false, dailyChallenges = false, dailyQuests = false;
    int adVersion = 0;
};

/// Logs analytics events. No analytics service is connected, so no data leaves the device.
class AnalyticsController {
public:
    static inline EnabledEventGroups enabledEventGroups;
    static constexpr int CareerVersion = 39;  ///< sent as "version" with every event

    static AnalyticsGameMode ConvertGameType(GameType type);

    static void LogLevel(bool usesSwipe, int levelId, GameType gameMode, AnalyticsGameState state, int attemptCount = 0,
                         int completedObjectiveCount = 0);
    static void LogMatch(bool usesSwipe, GameType gameMode, AnalyticsGameState state, int playerScore,
                         int opponentScore, int gameTime, int league, int leagueRound, int challengeId);
    static void LogRateDialog(AnalyticsRateDialogState type, int stars);
    static void LogAdComplete(bool isRewarded, AnalyticsAdCompleteContext context);
    static void LogCosmeticPurchased(int coins, int energy, AnalyticsCosmeticContext context,
                                     AnalyticsCosmeticType type, int cosmeticId);
    static void LogDailyChallenge(int cycle, int division, bool hasDoubleRewards);
    static void LogDailyQuest(int questId, int difficulty, bool isCompleted);
    static void LogFiles(AnalyticsFiles type, std::string_view response, bool wasRecovered);

    /// Raised for each event, so that an analytics service can subscribe. There is no such service yet.
    static Event<const std::string&, const Json&> EventLogged;
};

}  // namespace Corvane::KeldarFootball
