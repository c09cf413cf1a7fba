#pragma once

#include "engine/device/Services.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

enum class VideoResult {
    Seen,         ///< to the end, which earns the reward
    Closed,       ///< too early
    Failed,       ///< the video could not be opened
    Unavailable,  ///< no video was available
    Offline,
};

/// Shows rewarded videos; the only class that does. Callers hold a MenuGuard meanwhile:
///
///     VideoResult end;
///     co_await GetWorld().Use<RewardedVideoPresenter>().Offer(end);
///     if (end == VideoResult::Seen) ...
class RewardedVideoPresenter {
public:
    explicit RewardedVideoPresenter(World& world) : world(world) {}
    static inline Event<VideoResult> Ended;

    /// Shows a video, and waits briefly for one to load. After one that was closed early, also waits for the cooldown.
    Routine Offer(VideoResult& end);
    /// Shows a video that is known to be ready, for callers with their own rules for rewards.
    Routine Show(std::string_view placement, VideoResult& end);

private:
    Routine Connect(VideoResult& end);
    Routine AwaitVideo();
    Routine Watch(std::string_view placement, VideoResult& end);
    bool IsOnCooldown() const { return world.clock.Time() < cooldownEnd; }

    World& world;
    double cooldownEnd = 0;
};

}  // namespace Corvane::KeldarFootball
