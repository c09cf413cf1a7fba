#include "game/foundation/basics/Settings.h"

#include "engine/base/Log.h"
#include "engine/content/Content.h"

namespace Corvane::KeldarFootball {

void Settings::Describe(Type<Settings>& type) {
    type.Fields<&Settings::hashSalt, &Settings::energySalt, &Settings::coinsSalt, &Settings::privacyPolicyUrl,
                &Settings::storeUrl, &Settings::version, &Settings::mediationAppId, &Settings::rewardedAdUnitId,
                &Settings::interstitialAdUnitId, &Settings::developerTools, &Settings::showsShirtNames>();
}

const Settings& Settings::Get() {
    static const std::shared_ptr<const Settings> settings = [] {
        auto read = World::Get().GetService<Content>().Read<Settings>("settings");
        if (!read) Fail("content/settings.json is missing");
        return read;
    }();
    return *settings;
}

}  // namespace Corvane::KeldarFootball
