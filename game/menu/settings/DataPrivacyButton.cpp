#include "game/menu/settings/DataPrivacyButton.h"

#include "engine/device/Device.h"
#include "engine/device/PlatformServices.h"
#include "game/foundation/basics/Settings.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<DataPrivacyButton> kDataPrivacyButton;
}

void DataPrivacyButton::OpenDataPrivacyUrl() {
    urlOpened = GetWorld().GetService<Device>().OpenUrl(Settings::Get().privacyPolicyUrl);
}

void DataPrivacyButton::OnFocus(bool hasFocus) {
    if (hasFocus && std::exchange(urlOpened, false))
        GetWorld().GetService<PlatformServices>().remoteSettings->Refresh([](bool) {});
}

}  // namespace Corvane::KeldarFootball
