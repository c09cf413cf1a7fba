#pragma once

#include "engine/scene/World.h"

namespace Corvane::Engine {

/// Schedules screenshots of interesting moments. Has no effect unless the game was started with --pictures.
class ScreenshotQueue {
public:
    explicit ScreenshotQueue(World&) {}

    /// Requests a screenshot after a delay in seconds. The file name consists of the time and `name`, e.g.
    /// 0084.6-banner.png.
    void Request(std::string_view name, double delaySeconds = 0) {
        if (isEnabled) pendingScreenshots.push_back({std::string(name), int(delaySeconds / Clock::kFrameTime)});
    }
    /// Cancels pending screenshots whose names begin with `namePrefix`.
    void Cancel(std::string_view namePrefix) {
        std::erase_if(pendingScreenshots,
                      [&](const PendingScreenshot& screenshot) { return screenshot.name.starts_with(namePrefix); });
    }

    // ---- For App ----
    bool isEnabled = false;
    /// Advances all pending requests by `elapsedFrames` frames. Returns the names of the screenshots to take now.
    std::vector<std::string> PopDueRequests(int elapsedFrames = 1) {
        std::vector<std::string> dueNames;
        for (PendingScreenshot& screenshot : pendingScreenshots) {
            if ((screenshot.framesLeft -= elapsedFrames) < 0) dueNames.push_back(screenshot.name);
        }
        std::erase_if(pendingScreenshots,
                      [](const PendingScreenshot& screenshot) { return screenshot.framesLeft < 0; });
        return dueNames;
    }

private:
    struct PendingScreenshot {
        std::string name;
        int framesLeft;
    };
    std::vector<PendingScreenshot> pendingScreenshots;
};

}  // namespace Corvane::Engine
