#include "game/menu/app/RewardedVideoPresenter.h"

#include "engine/sound/Sound.h"
#include "game/foundation/app/Utils.h"
#include "game/foundation/texts/Loc.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr float kMaxWait = 2, kCooldown = 3;  // seconds

/// Pauses all game sounds for as long as it exists.
class ScopedMute {
public:
    explicit ScopedMute(World& world) : sounds(world.GetService<SoundSystem>()) { sounds.SetPaused(true); }
    ~ScopedMute() { sounds.SetPaused(false); }
    ScopedMute(const ScopedMute&) = delete;
    ScopedMute& operator=(const ScopedMute&) = delete;

private:
    SoundSystem& sounds;
};

VideoResult ResultOf(VideoOutcome outcome) {
    switch (outcome) {
        case VideoOutcome::Rewarded:
            return VideoResult::Watched;
        case VideoOutcome::Closed:
            return VideoResult::Closed;
        default:
            return VideoResult::Failed;
    }
}

}  // namespace

Routine RewardedVideoPresenter::ShowWhenReady(VideoResult& result) {
    co_await CheckConnection(result);
    if (result != VideoResult::Offline) {
        co_await WaitUntilReady();
        co_await PlayVideo({}, result);
    }
    if (result == VideoResult::Closed) cooldownEndTime = world.clock.Time() + kCooldown;
    VideoEnded.Raise(result);
}

Routine RewardedVideoPresenter::ShowIfReady(std::string_view placement, VideoResult& result) {
    co_await CheckConnection(result);
    if (result != VideoResult::Offline) co_await PlayVideo(placement, result);
    VideoEnded.Raise(result);
}

Routine RewardedVideoPresenter::CheckConnection(VideoResult& result) {
    const auto answer = std::make_shared<std::optional<Reachability::Result>>();
    world.GetService<PlatformServices>().reachability->Check([answer](Reachability::Result given) { *answer = given; });
    co_await Until([&] { return answer->has_value(); });
    result = **answer == Reachability::Result::Connected ? VideoResult::Unavailable : VideoResult::Offline;
}

/// Waits until a video has loaded, or until a timeout. The cooldown after a video that was closed early doesn't count
/// towards the timeout.
Routine RewardedVideoPresenter::WaitUntilReady() {
    RewardedVideos& videos = *world.GetService<PlatformServices>().rewardedVideos;
    if (!videos.IsReady()) videos.Load();
    for (float waited = 0; !videos.IsReady() && waited < kMaxWait;) {
        co_await NextFrame();
        if (!IsOnCooldown()) waited += world.clock.RealDeltaTime();
    }
}

Routine RewardedVideoPresenter::PlayVideo(std::string_view placement, VideoResult& result) {
    auto& services = world.GetService<PlatformServices>();
    RewardedVideos& videos = *services.rewardedVideos;
    if (!videos.IsReady()) co_return;
    const ScopedMute mute(world);
    services.placeholderVideoTitle = Loc::Get("video_reward");
    const auto outcome = std::make_shared<std::optional<VideoOutcome>>();
    videos.Show(placement, [outcome](VideoOutcome videoOutcome) { *outcome = videoOutcome; });
    co_await Until([&] { return outcome->has_value(); });
    result = ResultOf(**outcome);
    if (result == VideoResult::Watched) cooldownEndTime = 0;
    if (result != VideoResult::Failed) Utils::HandleAdShowResult();
}

}  // namespace Corvane::KeldarFootball
