#pragma once

#include "engine/scene/World.h"

namespace Corvane::Engine {

/// Moments worth a picture. A run with --pictures saves one of each; any other draws nothing for them.
class Album {
public:
    explicit Album(World&) {}

    /// The present frame, under a name: DIR/0084.6-banner.png.
    void Keep(std::string_view name) {
        if (isOpen) wanted.emplace_back(name);
    }

    // For the app.
    bool isOpen = false;
    std::vector<std::string> wanted;
};

}  // namespace Corvane::Engine
