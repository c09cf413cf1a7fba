#include "game/foundation/basics/Settings.h"

#include "engine/base/Log.h"
#include "engine/content/Content.h"

namespace Corvane::KeldarFootball {

void Settings::Describe(Type<Settings>& type) {
    type.Field("hashSalt", &Settings::hashSalt);
    type.Field("energySalt", &Settings::energySalt);
    type.Field("coinsSalt", &Settings::coinsSalt);
    type.Field("privacyPolicyUrl", &Settings::privacyPolicyUrl);
    type.Field("storeUrl", &Settings::storeUrl);
    type.Field("mediationAppId", &Settings::mediationAppId);
    type.Field("rewardedAdUnitId", &Settings::rewardedAdUnitId);
    type.Field("interstitialAdUnitId", &Settings::interstitialAdUnitId);
    type.Field("developerTools", &Settings::developerTools);
    type.Field("printedNames", &Settings::printedNames);
}

const Settings& Settings::Get() {
    static const std::shared_ptr<const Settings> settings = [] {
        auto read = World::Get().Use<Content>().Read<Settings>("settings");
        if (!read) Fail("content/settings.json is missing");
        return read;
    }();
    return *settings;
}

}  // namespace Corvane::KeldarFootball
