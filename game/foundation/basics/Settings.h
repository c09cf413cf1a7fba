#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// The publisher's settings, from content/settings.json. The salts are part of saved data, so never change them.
struct Settings {
    std::string hashSalt, energySalt, coinsSalt;
    std::string privacyPolicyUrl, storeUrl;
    std::string version;
    // Keys of the ad service; empty while there is none.
    std::string mediationAppId, rewardedAdUnitId, interstitialAdUnitId;
    /// Whether every run has the developer tools; see DeveloperMode.
    bool developerTools = false;
    /// Whether shirts always show the footballers' names; see ShirtNames.
    bool printedNames = false;

    static void Describe(Type<Settings>& type);
    static const Settings& Get();
};

/// Whether this run shows developer-only content. Initialized from Settings; the developer tools can switch it on.
struct DeveloperMode {
    explicit DeveloperMode(World&) : isOn(Settings::Get().developerTools) {}
    bool isOn;
};

/// Whether shirts show names in this run. Initialized from Settings.
struct ShirtNames {
    explicit ShirtNames(World&) : isOn(Settings::Get().printedNames) {}
    bool isOn;
};

}  // namespace Corvane::KeldarFootball
