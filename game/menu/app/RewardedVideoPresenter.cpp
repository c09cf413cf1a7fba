#include "game/menu/app/RewardedVideoPresenter.h"

#include "engine/sound/Sound.h"
#include "game/foundation/app/Utils.h"
#include "game/foundation/texts/Loc.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr float kMaxWait = 2, kCooldown = 3;  // seconds

/// Pauses the game's sounds while a video plays.
class ScopedMute {
public:
    explicit ScopedMute(World& world) : sounds(world.Use<Sounds>()) { sounds.SetPaused(true); }
    ~ScopedMute() { sounds.SetPaused(false); }
    ScopedMute(const ScopedMute&) = delete;
    ScopedMute& operator=(const ScopedMute&) = delete;

private:
    Sounds& sounds;
};

VideoResult ResultOf(VideoOutcome outcome) {
    switch (outcome) {
        case VideoOutcome::Rewarded:
            return VideoResult::Seen;
        case VideoOutcome::Closed:
            return VideoResult::Closed;
        default:
            return VideoResult::Failed;
    }
}

}  // namespace

Routine RewardedVideoPresenter::Offer(VideoResult& result) {
    co_await Connect(result);
    if (result != VideoResult::Offline) {
        co_await AwaitVideo();
        co_await Watch({}, result);
    }
    if (result == VideoResult::Closed) cooldownEnd = world.clock.Time() + kCooldown;
    Ended.Raise(result);
}

Routine RewardedVideoPresenter::Show(std::string_view placement, VideoResult& result) {
    co_await Connect(result);
    if (result != VideoResult::Offline) co_await Watch(placement, result);
    Ended.Raise(result);
}

Routine RewardedVideoPresenter::Connect(VideoResult& result) {
    const auto answer = std::make_shared<std::optional<Reachability::Answer>>();
    world.Use<Services>().reachability->Check([answer](Reachability::Answer given) { *answer = given; });
    co_await Until([&] { return answer->has_value(); });
    result = **answer == Reachability::Answer::Connected ? VideoResult::Unavailable : VideoResult::Offline;
}

/// Waits until a video has loaded, for a limited time after the cooldown.
Routine RewardedVideoPresenter::AwaitVideo() {
    RewardedVideos& videos = *world.Use<Services>().videos;
    if (!videos.IsReady()) videos.Load();
    for (float waited = 0; !videos.IsReady() && waited < kMaxWait;) {
        co_await NextFrame();
        if (!IsOnCooldown()) waited += world.clock.RealDelta();
    }
}

Routine RewardedVideoPresenter::Watch(std::string_view placement, VideoResult& result) {
    auto& services = world.Use<Services>();
    RewardedVideos& videos = *services.videos;
    if (!videos.IsReady()) co_return;
    const ScopedMute mute(world);
    services.videoTitle = Loc::Get("video_reward");
    const auto outcome = std::make_shared<std::optional<VideoOutcome>>();
    videos.Show(placement, [outcome](VideoOutcome videoOutcome) { *outcome = videoOutcome; });
    co_await Until([&] { return outcome->has_value(); });
    result = ResultOf(**outcome);
    if (result == VideoResult::Seen) cooldownEnd = 0;
    if (result != VideoResult::Failed) Utils::HandleAdShowResult();
}

}  // namespace Corvane::KeldarFootball
