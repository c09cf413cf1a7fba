#pragma once

#include "engine/device/Services.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

enum class VideoResult {
    Watched,      ///< watched to the end, so the player gets the reward
    Closed,       ///< closed too early
    Failed,       ///< the video could not be opened
    Unavailable,  ///< no video was available
    Offline,
};

/// Shows rewarded videos, which earn the player a reward if they are watched to the end. Hold a MenuGuard until the
/// video has ended.
class RewardedVideoPresenter {
public:
    explicit RewardedVideoPresenter(World& world) : world(world) {}
    static inline Event<VideoResult> VideoEnded;

    /// Shows a video. If none is loaded, waits for one, and longer if the player closed the previous video early.
    Routine ShowWhenReady(VideoResult& result);
    /// Shows a video that is already loaded. The caller decides whether to grant a reward.
    Routine Show(std::string_view placement, VideoResult& result);

private:
    Routine CheckConnection(VideoResult& result);
    Routine WaitUntilReady();
    Routine PlayVideo(std::string_view placement, VideoResult& result);
    bool IsOnCooldown() const { return world.clock.Time() < cooldownEnd; }

    World& world;
    double cooldownEnd = 0;
};

}  // namespace Corvane::KeldarFootball
