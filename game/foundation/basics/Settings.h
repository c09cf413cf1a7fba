#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// The publisher's settings, loaded from content/settings.json. Never change the salts, because existing saves depend
/// on them.
struct Settings {
    std::string hashSalt, energySalt, coinsSalt;
    std::string privacyPolicyUrl, storeUrl;
    std::string version;
    // Ids for the ad service. Empty if there is no ad service.
    std::string mediationAppId, rewardedAdUnitId, interstitialAdUnitId;
    /// Whether the developer tools are always enabled; see DeveloperMode.
    bool developerTools = false;
    /// Whether shirts always show the footballers' names; see ShirtNames.
    bool showsShirtNames = false;

    static void Describe(Type<Settings>& type);
    static const Settings& Get();
};

/// Whether developer-only content is available in this run. The initial value comes from Settings, and the developer
/// tools can change it.
struct DeveloperMode {
    explicit DeveloperMode(World&) : isOn(Settings::Get().developerTools) {}
    bool isOn;
};

/// Whether footballers have their names on their shirts in this run. The initial value comes from Settings.
struct ShirtNames {
    explicit ShirtNames(World&) : isOn(Settings::Get().showsShirtNames) {}
    bool isOn;
};

}  // namespace Corvane::KeldarFootball
