#pragma once

#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "engine/scene/World.h"

namespace Corvane::Engine {

/// What the game may know and ask of the machine that it runs on.
class Device {
public:
    explicit Device(World& world);

    /// Made at the first run and kept in the data folder; never logged, never sent.
    const std::string& InstallId();
    /// "en", "de" …, as the system lists them: first the one that its user likes best.
    std::vector<std::string> Languages() const;

    /// Opens a page in the system's browser, without a shell. Only https addresses; false for others.
    bool OpenPage(std::string_view address);
    void SetScreenSleeps(bool mayDoze);
    Event<> memoryIsLow;

    /// Opens pages instead of the browser, in tests and headless runs.
    std::function<bool(const std::string& address)> opener;

private:
    World& world;
    std::string installId;
};

}  // namespace Corvane::Engine
