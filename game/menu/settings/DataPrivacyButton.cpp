#include "game/menu/settings/DataPrivacyButton.h"

#include "engine/device/Device.h"
#include "engine/device/Services.h"
#include "game/foundation/basics/Settings.h"

namespace Corvane::KeldarFootball {

namespace {
const Register<DataPrivacyButton> kDataPrivacyButton;
}

void DataPrivacyButton::OpenDataPrivacyUrl() {
    urlOpened = GetWorld().Use<Device>().OpenPage(Settings::Get().privacyPolicyUrl);
}

void DataPrivacyButton::OnFocus(bool hasFocus) {
    if (hasFocus && std::exchange(urlOpened, false)) GetWorld().Use<Services>().remote->Refresh([](bool) {});
}

}  // namespace Corvane::KeldarFootball
