#pragma once

#include "engine/device/PlatformServices.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

enum class VideoResult {
    Watched,      ///< watched to the end, so the player gets the reward
    Closed,       ///< closed too early
    Failed,       ///< the video could not be opened
    Unavailable,  ///< no video was available
    Offline,
};

/// Shows video ads that earn the player a reward if they are watched to the end. Hold a MenuGuard until the ad has
/// ended, so that the menu's buttons are blocked.
class RewardedVideoPresenter {
public:
    explicit RewardedVideoPresenter(World& world) : world(world) {}
    static inline Event<VideoResult> VideoEnded;

    /// Shows a video ad, and stores the outcome in `result`. If no ad has loaded yet, waits a few seconds for one.
    Routine ShowWhenReady(VideoResult& result);
    /// Shows a video ad if one has already loaded, and stores the outcome in `result`. The caller decides whether to
    /// grant a reward.
    Routine ShowIfReady(std::string_view placement, VideoResult& result);

private:
    Routine CheckConnection(VideoResult& result);
    Routine WaitUntilReady();
    Routine PlayVideo(std::string_view placement, VideoResult& result);
    bool IsOnCooldown() const { return world.clock.Time() < cooldownEndTime; }

    World& world;
    double cooldownEndTime = 0;
};

}  // namespace Corvane::KeldarFootball
