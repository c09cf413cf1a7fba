#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// What the publisher of the app sets, in content/settings.json. The salts stand in saved data: never change them.
struct Settings {
    std::string hashSalt, energySalt, coinsSalt;
    std::string privacyPolicyUrl, storeUrl;
    std::string version;
    // Keys of the advertising service; empty while there is none.
    std::string mediationAppId, rewardedAdUnitId, interstitialAdUnitId;
    /// Whether every run has the developers' tools; see ForDevelopers.
    bool developerTools = false;
    /// Whether shirts always bear the footballers' names; see PrintedNames.
    bool printedNames = false;

    static void Describe(Type<Settings>& type);
    static const Settings& Get();
};

/// Whether this run shows what only developers need. It begins as Settings says; who needs the tools switches them on.
struct ForDevelopers {
    explicit ForDevelopers(World&) : isOn(Settings::Get().developerTools) {}
    bool isOn;
};

/// Whether shirts bear names in this run. It begins as Settings says.
struct PrintedNames {
    explicit PrintedNames(World&) : isOn(Settings::Get().printedNames) {}
    bool isOn;
};

}  // namespace Corvane::KeldarFootball
