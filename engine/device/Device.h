#pragma once

#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "engine/scene/World.h"

namespace Corvane::Engine {

class Device {
public:
    explicit Device(World& world);

    /// Returns a random id that identifies this installation. It is created in the first run and stored in the data
    /// folder. Never logged or sent.
    const std::string& InstallId();
    /// Returns the languages from the system settings in order of preference, e.g. "en", "de".
    std::vector<std::string> PreferredLanguages() const;

    /// Opens an https URL in the system's browser. Returns false on failure, or if the URL isn't valid.
    bool OpenUrl(std::string_view url);
    void SetScreenSleepAllowed(bool isAllowed);
    Event<> lowMemoryWarning;

    /// If set, this function is called instead of opening the browser. Used by tests and headless runs.
    std::function<bool(const std::string& url)> urlOpener;

private:
    World& world;
    std::string installId;
};

}  // namespace Corvane::Engine
