#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// What the publisher of the app sets, in content/settings.json. The salts stand in saved data: never change them.
struct Settings {
    std::string hashSalt, energySalt, coinsSalt;
    std::string privacyPolicyUrl, storeUrl;
    // Keys of the advertising service; empty while there is none.
    std::string mediationAppId, rewardedAdUnitId, interstitialAdUnitId;
    /// They show and write what is no player's business; see ForDevelopers.
    bool developerTools = false;
    /// Of the footballers, on their backs; see PrintedNames.
    bool printedNames = false;

    static void Describe(Type<Settings>& type);
    static const Settings& Get();
};

/// Whether this run shows what only developers need. The settings say so, or whoever cannot do without.
struct ForDevelopers {
    explicit ForDevelopers(World&) : isOn(Settings::Get().developerTools) {}
    bool isOn;
};

/// Whether shirts bear names. The settings say so, or whoever shows them.
struct PrintedNames {
    explicit PrintedNames(World&) : isOn(Settings::Get().printedNames) {}
    bool isOn;
};

}  // namespace Corvane::KeldarFootball
