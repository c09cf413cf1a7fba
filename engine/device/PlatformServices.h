#pragma once

#include <deque>
#include <functional>
#include <string>

#include "engine/scene/World.h"

namespace Corvane::Engine {

enum class VideoOutcome {
    Rewarded,
    Closed,  ///< closed early, so the player gets no reward
    FailedToLoad,
    FailedToOpen,
    TimedOut,
};

class RewardedVideos {
public:
    virtual ~RewardedVideos() = default;
    /// Loads a rewarded video. `onDone` is called once, in a later frame. `isReady` is false if loading has failed.
    virtual void Load(std::function<void(bool isReady)> onDone = {}) = 0;
    virtual bool IsReady() const = 0;
    /// Shows the loaded video. `placement` names the place in the game that offers it, e.g. the shop. `onDone` is
    /// called once, in a later frame.
    virtual void Show(std::string_view placement, std::function<void(VideoOutcome)> onDone) = 0;
    virtual bool IsShowing() const = 0;
};

class Reachability {
public:
    virtual ~Reachability() = default;
    enum class Result { Connected, NotConnected, TimedOut };
    /// Checks the internet connection. Calls `onDone` once, in a later frame. The result is TimedOut if there is no
    /// response within the time limit.
    virtual void Check(std::function<void(Result)> onDone) = 0;
};

class StoreReview {
public:
    virtual ~StoreReview() = default;
    virtual void RequestReview(std::function<void(bool wasShown)> onDone) = 0;
};

class RemoteSettings {
public:
    virtual ~RemoteSettings() = default;
    virtual void Refresh(std::function<void(bool isFresh)> onDone) = 0;
    virtual std::string Get(std::string_view key, std::string_view fallback = {}) const = 0;
};

/// A notification on the player's phone that invites them back to the game.
struct Reminder {
    int id = 0;         ///< replaces a reminder with the same id
    int64_t delay = 0;  ///< in seconds
    std::string title, text;
};

class Reminders {
public:
    virtual ~Reminders() = default;
    virtual void Schedule(const Reminder& reminder) = 0;
    virtual void CancelAll() = 0;
};

/// Provides external services such as rewarded videos and reminders. By default, they are simulated: videos are
/// replaced by a countdown, reminders are stored but never shown, and all other services respond in the next frame.
/// Tests can script the responses.
class PlatformServices {
public:
    explicit PlatformServices(World& world);
    ~PlatformServices();

    /// Scripted responses of the simulated services, in order. After the last one, all requests succeed. In
    /// `videoOutcomes`, FailedToLoad applies to the next Load, and all other outcomes apply to the next Show.
    struct SimulatedResponses {
        std::deque<VideoOutcome> videoOutcomes;
        std::deque<Reachability::Result> reachabilityResults;
        std::deque<bool> reviewRequestResults, settingsRefreshResults;
        std::map<std::string, std::string, std::less<>> remoteSettingValues;
    } simulatedResponses;
    /// The title of the placeholder that is shown instead of a rewarded video, in the player's language.
    std::string placeholderVideoTitle;
    std::vector<Reminder> scheduledReminders;

    std::unique_ptr<RewardedVideos> rewardedVideos;
    std::unique_ptr<Reachability> reachability;
    std::unique_ptr<StoreReview> storeReview;
    std::unique_ptr<RemoteSettings> remoteSettings;
    std::unique_ptr<Reminders> reminders;
};

}  // namespace Corvane::Engine
