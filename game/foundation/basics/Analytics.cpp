#include "game/foundation/basics/Analytics.h"

#include <nlohmann/json.hpp>

#include "engine/base/Format.h"

namespace Corvane::KeldarFootball {

constinit Event<const std::string&, const Json&> AnalyticsController::EventLogged;

namespace {

void LogEvent(const std::string& name, Json parameters) {
    if (!AnalyticsController::EventLogged.HasListeners()) return;
    Json event{{"version", AnalyticsController::CareerVersion}};
    event.update(parameters);
    AnalyticsController::EventLogged.Raise(name, event);
}

}  // namespace

AnalyticsGameMode AnalyticsController::ConvertGameType(GameType type) {
    switch (type) {
        case GameType::QuickMatch:
            return AnalyticsGameMode::QuickMatch;
        case GameType::Pratcise:
            return AnalyticsGameMode::Basics;
        case GameType::DailyChallenge:
            return AnalyticsGameMode::DailyChallenge;
        case GameType::Copa:
            return AnalyticsGameMode::Copa;
        case GameType::LoC:
            return AnalyticsGameMode::LoC;
        case GameType::Euro:
            return AnalyticsGameMode::Euro;
        case GameType::RealCareer:
            return AnalyticsGameMode::Career;
        case GameType::Qatar:
            return AnalyticsGameMode::Qatar;
        default:
            return AnalyticsGameMode::Unknown;
    }
}

void AnalyticsController::LogLevel(bool usesSwipe, int levelId, GameType gameMode, AnalyticsGameState state,
                                   int attemptCount, int completedObjectiveCount) {
    if (!enabledEventGroups.gameplay) return;
    LogEvent("level", {{"swipe", usesSwipe},
                       {"id_param", levelId},
                       {"game_mode", ConvertGameType(gameMode)},
                       {"game_state", state},
                       {"attempts", attemptCount},
                       {"objectives", completedObjectiveCount}});
}

void AnalyticsController::LogMatch(bool usesSwipe, GameType gameMode, AnalyticsGameState state, int playerScore,
                                   int opponentScore, int gameTime, int league, int leagueRound, int challengeId) {
    if (!enabledEventGroups.gameplay) return;
    LogEvent("match", {{"swipe", usesSwipe},
                       {"game_mode", ConvertGameType(gameMode)},
                       {"game_state", state},
                       {"score", Format("{0}:{1}", playerScore, opponentScore)},
                       {"game_time", gameTime},
                       {"league", Format("{0}:{1}", league, leagueRound)},
                       {"challenge_id", challengeId}});
}

void AnalyticsController::LogRateDialog(AnalyticsRateDialogState type, int stars) {
    if (enabledEventGroups.general) LogEvent("rate_dialog", {{"type", type}, {"stars", stars}});
}

void AnalyticsController::LogAdComplete(bool isRewarded, AnalyticsAdCompleteContext context) {
    if (!enabledEventGroups.general) return;
    LogEvent("ad_complete",
             {{"ad_version", enabledEventGroups.adVersion}, {"rewarded", isRewarded}, {"type", context}});
}

void AnalyticsController::LogCosmeticPurchased(int coins, int energy, AnalyticsCosmeticContext context,
                                               AnalyticsCosmeticType type, int cosmeticId) {
    if (!enabledEventGroups.cosmetics) return;
    LogEvent("cosmetic_purchased",
             {{"coins", coins}, {"energy", energy}, {"context", context}, {"type", type}, {"id_param", cosmeticId}});
}

void AnalyticsController::LogDailyChallenge(int cycle, int division, bool hasDoubleRewards) {
    if (!enabledEventGroups.dailyChallenges) return;
    LogEvent("daily_challenge", {{"cycle", cycle}, {"division", division}, {"double_rewards", hasDoubleRewards}});
}

void AnalyticsController::LogDailyQuest(int questId, int difficulty, bool isCompleted) {
    if (enabledEventGroups.dailyQuests)
        LogEvent("daily_quest", {{"id_param", questId}, {"difficulty", difficulty}, {"completed", isCompleted}});
}

void AnalyticsController::LogFiles(AnalyticsFiles type, std::string_view response, bool wasRecovered) {
    LogEvent("files", {{"type", type}, {"reason", response}, {"recovered", wasRecovered}});
}

}  // namespace Corvane::KeldarFootball
