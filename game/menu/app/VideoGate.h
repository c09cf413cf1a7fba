#pragma once

#include "engine/device/Services.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

enum class VideoEnd {
    Seen,     ///< to the end, which earns the reward
    Closed,   ///< too early
    Failed,   ///< the video could not be opened
    Missing,  ///< no video was available
    Offline,
};

/// Shows rewarded videos; the only class that does. Callers hold a MenuGuard meanwhile:
///
///     VideoEnd end;
///     co_await GetWorld().Use<VideoGate>().Offer(end);
///     if (end == VideoEnd::Seen) ...
class VideoGate {
public:
    explicit VideoGate(World& world) : world(world) {}
    static inline Event<VideoEnd> Ended;

    /// Shows a video, and waits briefly for one to load. After one that was closed early, also waits for the cooldown.
    Routine Offer(VideoEnd& end);
    /// Shows a video that is known to be ready, for callers with their own rules for rewards.
    Routine Show(std::string_view placement, VideoEnd& end);

private:
    Routine Connect(VideoEnd& end);
    Routine AwaitVideo();
    Routine Watch(std::string_view placement, VideoEnd& end);
    bool IsOnCooldown() const { return world.clock.Time() < cooldownEnd; }

    World& world;
    double cooldownEnd = 0;
};

}  // namespace Corvane::KeldarFootball
