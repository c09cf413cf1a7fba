#pragma once

#include "engine/scene/World.h"

namespace Corvane::Engine {

/// Collects requests for screenshots of interesting moments. They are only saved if the game was started with
/// --pictures.
class Screenshots {
public:
    explicit Screenshots(World&) {}

    /// Requests a screenshot after a delay in seconds. The file name consists of the time and `name`, e.g.
    /// 0084.6-banner.png.
    void Request(std::string_view name, double seconds = 0) {
        if (isEnabled) pendingScreenshots.push_back({std::string(name), int(seconds / Clock::kFrameTime)});
    }
    /// Cancels pending screenshots whose names begin with `name`.
    void Cancel(std::string_view name) {
        std::erase_if(pendingScreenshots, [&](const PendingScreenshot& each) { return each.name.starts_with(name); });
    }

    // ---- For App ----
    bool isEnabled = false;
    /// Advances all pending requests by `frames` frames. Returns the names of the screenshots to take now.
    std::vector<std::string> TakeDue(int frames = 1) {
        std::vector<std::string> due;
        for (PendingScreenshot& each : pendingScreenshots) {
            if ((each.framesLeft -= frames) < 0) due.push_back(each.name);
        }
        std::erase_if(pendingScreenshots, [](const PendingScreenshot& each) { return each.framesLeft < 0; });
        return due;
    }

private:
    struct PendingScreenshot {
        std::string name;
        int framesLeft;
    };
    std::vector<PendingScreenshot> pendingScreenshots;
};

}  // namespace Corvane::Engine
