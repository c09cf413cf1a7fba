#pragma once

#include "game/foundation/basics/GameTypes.h"

// Services of the device and the cloud that are not connected. Who would use them can hold them; they do nothing.

namespace Corvane::KeldarFootball {

/// Reminders that the device shows while the game is closed.
class Notifications {
public:
    static constexpr std::string_view ChannelID = "QX", ChannelName = "Bravelle";

    static constexpr int InactivityID = 0, NewCycleID = 1, UnfinishedCycleID = 2, EnergyID = 3;
    static constexpr int DailyQuestsNewID = 4, DailyQuestsCompleteID = 5;

    static constexpr std::string_view BasicsTitle = "gamemode_basics";
    static constexpr std::string_view DailyChallengeTitle = "gamemode_challenges";
    static constexpr std::string_view CopaTitle = "gamemode_copa";
    static constexpr std::string_view LoCTitle = "gamemode_loc";
    static constexpr std::string_view EuroTitle = "gamemode_euro";
    static constexpr std::string_view DailyQuestsTitle = "menu_dailyquests";

    static constexpr std::string_view NewCycleMsgKey = "notification_challenges_ready";
    static constexpr std::string_view PromotionMsgKey = "notification_challenges_promotion";
    static constexpr std::string_view UnfinishedCycleMsgKey = "notification_challenges_back";
    static constexpr std::string_view InactivityBasicsMsgKey = "notification_basics_back";
    static constexpr std::string_view InactivityDailyChallengeMsgKey = "notification_inactivity_challenges";
    static constexpr std::string_view InactivityCopaMsgKey = "notification_inactivity_copa";
    static constexpr std::string_view InactivityLoCMsgKey = "notification_inactivity_loc";
    static constexpr std::string_view InactivityEuroMsgKey = "notification_inactivity_euro";
    static constexpr std::string_view EnergyMsgKey = "notification_energy_title";
    static constexpr std::string_view EnergyDescMsgKey = "notification_energy_desc";
    static constexpr std::string_view DailyQuestsNewKey = "notification_quests_new";
    static constexpr std::string_view DailyQuestsCompleteKey = "notification_quests_complete";

    static Notifications& Instance() { return World::Get().Use<Notifications>(); }
    explicit Notifications(World&) {}

    /// An id, seconds from now, title, message, whether and after how many seconds it repeats, whether it is a trial.
    void Schedule(int, int, std::string_view, std::string_view, bool, int, bool) {}
    void CancelNotification(int) {}
    void CancelAllNotifications() {}
};

/// Settings that could be changed from afar.
class RemoteConfig {
public:
    static RemoteConfig& Instance() { return World::Get().Use<RemoteConfig>(); }
    explicit RemoteConfig(World&) {}

    void Init() {}
    bool IsLoaded() const { return false; }
    bool IsFetched() const { return false; }
    static bool CanUse() { return false; }
};

class CloudServicesController {
public:
    static CloudServicesController& Instance() { return World::Get().Use<CloudServicesController>(); }
    explicit CloudServicesController(World&) {}
};

/// Advertisements on the boards of a stadium.
class InGameAdsInit : public Component {
public:
    static void Describe(Type<InGameAdsInit>&) {}
    bool IsInited() const { return false; }
    void Init(Camera&) {}
    void StopInGameAds() {}
    void ChangeCamera(Camera&) {}
};

struct AppTracking {
    static int GetTrackingStatus() { return -1; }
};

}  // namespace Corvane::KeldarFootball
