#include "engine/device/PlatformServices.h"

#include "engine/device/VideoCard.h"

namespace Corvane::Engine {

namespace {

constexpr float kVideoSeconds = 15, kSecondsUntilEarlyClose = 1, kTimeLimit = 10;
constexpr int kTimeLimitFrames = int(kTimeLimit / Clock::kFrameTime);

template <class T>
T Next(std::deque<T>& script, T fallback) {
    if (script.empty()) return fallback;
    const T next = script.front();
    script.pop_front();
    return next;
}

template <class T>
void RespondLater(World& world, std::function<void(T)> onDone, T response, int frames = 1) {
    world.loadQueue.StartLoad(
        [onDone = std::move(onDone), response] {
            if (onDone) onDone(response);
            return true;
        },
        frames);
}

class VideoStub final : public RewardedVideos {
public:
    VideoStub(World& world, std::deque<VideoOutcome>& script, const std::string& title)
        : world(world), script(script), title(title) {}

    void Load(std::function<void(bool)> onDone) override {
        const bool fails = !script.empty() && script.front() == VideoOutcome::FailedToLoad;
        if (fails) script.pop_front();
        const auto finish = [this, onDone = std::move(onDone)](bool isLoaded) {
            isReady = isLoaded;
            if (onDone) onDone(isLoaded);
        };
        RespondLater<bool>(world, finish, !fails);
    }
    bool IsReady() const override { return isReady; }
    bool IsShowing() const override { return isShowing; }

    void Show(std::string_view, std::function<void(VideoOutcome)> onDone) override {
        if (!std::exchange(isReady, false)) return RespondLater(world, std::move(onDone), VideoOutcome::FailedToLoad);
        const VideoOutcome outcome = Next(script, VideoOutcome::Rewarded);
        const bool closesEarly = outcome == VideoOutcome::Closed;
        if (outcome != VideoOutcome::Rewarded && !closesEarly) {
            const int frames = outcome == VideoOutcome::TimedOut ? kTimeLimitFrames : 1;
            return RespondLater(world, std::move(onDone), outcome, frames);
        }
        isShowing = true;
        VideoCard::Show(world, closesEarly ? kSecondsUntilEarlyClose : kVideoSeconds, title,
                        [this, closesEarly, onDone = std::move(onDone)](bool wasCompleted) {
                            isShowing = false;
                            const bool isRewarded = wasCompleted && !closesEarly;
                            if (onDone) onDone(isRewarded ? VideoOutcome::Rewarded : VideoOutcome::Closed);
                        });
    }

private:
    World& world;
    std::deque<VideoOutcome>& script;
    const std::string& title;
    bool isReady = false, isShowing = false;
};

class ReachabilityStub final : public Reachability {
public:
    ReachabilityStub(World& world, std::deque<Result>& script) : world(world), script(script) {}
    void Check(std::function<void(Result)> onDone) override {
        const Result response = Next(script, Result::Connected);
        RespondLater(world, std::move(onDone), response, response == Result::TimedOut ? kTimeLimitFrames : 1);
    }

private:
    World& world;
    std::deque<Result>& script;
};

class ReviewStub final : public StoreReview {
public:
    ReviewStub(World& world, std::deque<bool>& script) : world(world), script(script) {}
    void RequestReview(std::function<void(bool)> onDone) override {
        RespondLater(world, std::move(onDone), Next(script, true));
    }

private:
    World& world;
    std::deque<bool>& script;
};

class RemoteSettingsStub final : public RemoteSettings {
public:
    RemoteSettingsStub(World& world, PlatformServices::SimulatedResponses& script) : world(world), script(script) {}
    void Refresh(std::function<void(bool)> onDone) override {
        RespondLater(world, std::move(onDone), Next(script.settingsRefreshResults, true));
    }
    std::string Get(std::string_view key, std::string_view fallback) const override {
        const auto found = script.remoteSettingValues.find(key);
        return found == script.remoteSettingValues.end() ? std::string(fallback) : found->second;
    }

private:
    World& world;
    PlatformServices::SimulatedResponses& script;
};

class RemindersStub final : public Reminders {
public:
    explicit RemindersStub(std::vector<Reminder>& scheduled) : scheduled(scheduled) {}
    void Schedule(const Reminder& reminder) override {
        std::erase_if(scheduled, [&](const Reminder& each) { return each.id == reminder.id; });
        scheduled.push_back(reminder);
    }
    void CancelAll() override { scheduled.clear(); }

private:
    std::vector<Reminder>& scheduled;
};

}  // namespace

PlatformServices::PlatformServices(World& world)
    : rewardedVideos(std::make_unique<VideoStub>(world, simulatedResponses.videoOutcomes, placeholderVideoTitle)),
      reachability(std::make_unique<ReachabilityStub>(world, simulatedResponses.reachabilityResults)),
      storeReview(std::make_unique<ReviewStub>(world, simulatedResponses.reviewRequestResults)),
      remoteSettings(std::make_unique<RemoteSettingsStub>(world, simulatedResponses)),
      reminders(std::make_unique<RemindersStub>(scheduledReminders)) {}

PlatformServices::~PlatformServices() = default;

}  // namespace Corvane::Engine
