#include "engine/device/Services.h"

#include "engine/device/VideoCard.h"

namespace Corvane::Engine {

namespace {

constexpr float kVideoSeconds = 15, kSecondsUntilClosed = 1, kTimeLimit = 10;
constexpr int kFramesOfTimeLimit = int(kTimeLimit / Clock::kFrame);

template <class T>
T Next(std::deque<T>& script, T otherwise) {
    if (script.empty()) return otherwise;
    const T next = script.front();
    script.pop_front();
    return next;
}

template <class T>
void AnswerLater(World& world, std::function<void(T)> done, T answer, int frames = 1) {
    world.loads.Begin(
        [done = std::move(done), answer] {
            if (done) done(answer);
            return true;
        },
        frames);
}

class VideoStandIn final : public RewardedVideos {
public:
    VideoStandIn(World& world, std::deque<VideoOutcome>& script, const std::string& title)
        : world(world), script(script), title(title) {}

    void Load(std::function<void(bool)> done) override {
        const bool fails = !script.empty() && script.front() == VideoOutcome::FailedToLoad;
        if (fails) script.pop_front();
        const auto finish = [this, done = std::move(done)](bool isLoaded) {
            isReady = isLoaded;
            if (done) done(isLoaded);
        };
        AnswerLater<bool>(world, finish, !fails);
    }
    bool IsReady() const override { return isReady; }
    bool IsShowing() const override { return isShowing; }

    void Show(std::string_view, std::function<void(VideoOutcome)> done) override {
        if (!std::exchange(isReady, false)) return AnswerLater(world, std::move(done), VideoOutcome::FailedToLoad);
        const VideoOutcome outcome = Next(script, VideoOutcome::Rewarded);
        const bool closesEarly = outcome == VideoOutcome::Closed;
        if (outcome != VideoOutcome::Rewarded && !closesEarly) {
            const int frames = outcome == VideoOutcome::TimedOut ? kFramesOfTimeLimit : 1;
            return AnswerLater(world, std::move(done), outcome, frames);
        }
        isShowing = true;
        VideoCard::Show(world, closesEarly ? kSecondsUntilClosed : kVideoSeconds, title,
                        [this, closesEarly, done = std::move(done)](bool wasSeenToItsEnd) {
                            isShowing = false;
                            const bool isEarned = wasSeenToItsEnd && !closesEarly;
                            if (done) done(isEarned ? VideoOutcome::Rewarded : VideoOutcome::Closed);
                        });
    }

private:
    World& world;
    std::deque<VideoOutcome>& script;
    const std::string& title;
    bool isReady = false, isShowing = false;
};

class ReachabilityStandIn final : public Reachability {
public:
    ReachabilityStandIn(World& world, std::deque<Answer>& script) : world(world), script(script) {}
    void Check(std::function<void(Answer)> done) override {
        const Answer answer = Next(script, Answer::Connected);
        AnswerLater(world, std::move(done), answer, answer == Answer::TimedOut ? kFramesOfTimeLimit : 1);
    }

private:
    World& world;
    std::deque<Answer>& script;
};

class ReviewStandIn final : public StoreReview {
public:
    ReviewStandIn(World& world, std::deque<bool>& script) : world(world), script(script) {}
    void Ask(std::function<void(bool)> done) override { AnswerLater(world, std::move(done), Next(script, true)); }

private:
    World& world;
    std::deque<bool>& script;
};

class RemoteStandIn final : public RemoteSettings {
public:
    RemoteStandIn(World& world, Services::Script& script) : world(world), script(script) {}
    void Refresh(std::function<void(bool)> done) override {
        AnswerLater(world, std::move(done), Next(script.refreshes, true));
    }
    std::string Get(std::string_view key, std::string_view otherwise) const override {
        const auto found = script.remote.find(key);
        return found == script.remote.end() ? std::string(otherwise) : found->second;
    }

private:
    World& world;
    Services::Script& script;
};

class RemindersStandIn final : public Reminders {
public:
    explicit RemindersStandIn(std::vector<Reminder>& kept) : kept(kept) {}
    void Schedule(const Reminder& reminder) override {
        std::erase_if(kept, [&](const Reminder& each) { return each.id == reminder.id; });
        kept.push_back(reminder);
    }
    void CancelAll() override { kept.clear(); }

private:
    std::vector<Reminder>& kept;
};

}  // namespace

Services::Services(World& world)
    : videos(std::make_unique<VideoStandIn>(world, script.videos, videoTitle)),
      reachability(std::make_unique<ReachabilityStandIn>(world, script.reachability)),
      review(std::make_unique<ReviewStandIn>(world, script.reviews)),
      remote(std::make_unique<RemoteStandIn>(world, script)),
      reminders(std::make_unique<RemindersStandIn>(keptReminders)) {}

Services::~Services() = default;

}  // namespace Corvane::Engine
