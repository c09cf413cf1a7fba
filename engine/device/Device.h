#pragma once

#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "engine/scene/World.h"

namespace Corvane::Engine {

class Device {
public:
    explicit Device(World& world);

    /// A random id of this installation, created on first launch and stored in the data folder. It is never logged or
    /// sent.
    const std::string& InstallId();
    /// The player's preferred languages from the system settings, most preferred first, e.g. "en", "de".
    std::vector<std::string> PreferredLanguages() const;

    /// Opens an https URL in the system's browser. Returns false on failure, or if the URL isn't valid.
    bool OpenUrl(std::string_view url);
    void SetScreenSleepAllowed(bool isAllowed);
    Event<> lowMemoryWarning;

    /// If set, this function is called instead of opening the browser. Used in tests and headless mode.
    std::function<bool(const std::string& url)> urlOpener;

private:
    World& world;
    std::string installId;
};

}  // namespace Corvane::Engine
