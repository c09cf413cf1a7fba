#pragma once

#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "engine/scene/World.h"

namespace Corvane::Engine {

class Device {
public:
    explicit Device(World& world);

    /// A random installation id, created in the first run and stored in the data folder. Never logged or sent.
    const std::string& InstallId();
    /// Languages from the system settings in order of preference, e.g. "en", "de".
    std::vector<std::string> PreferredLanguages() const;

    /// Opens a URL in the system's browser, without using a shell. Returns false on failure, or if the URL isn't a
    /// valid https URL.
    bool OpenUrl(std::string_view url);
    void SetScreenSleepAllowed(bool isAllowed);
    Event<> lowMemoryWarning;

    /// A function that is called instead of opening the browser, for tests and headless runs.
    std::function<bool(const std::string& url)> urlOpener;

private:
    World& world;
    std::string installId;
};

}  // namespace Corvane::Engine
