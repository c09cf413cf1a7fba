#include "game/foundation/saves/StoredSettings.h"

#include "engine/device/Preferences.h"
#include "game/foundation/basics/Core.h"

namespace Corvane::KeldarFootball {

constinit Event<bool> StoredSettings::SwipeSettingToggled, StoredSettings::SoundSettingToggled,
    StoredSettings::MusicSettingToggled;

namespace {

bool Get(std::string_view key, int fallback) {
    return World::Get().GetService<Preferences>().GetInt(key, fallback) == 1;
}

void Toggle(std::string_view key, int fallback, bool on, Event<bool>& toggled) {
    if (Get(key, fallback) == on) return;
    World::Get().GetService<Preferences>().SetInt(key, on);
    toggled.Raise(on);
}

}  // namespace

bool StoredSettings::Swipe() { return Get(Core::SwipeToggleKey, 0); }
bool StoredSettings::Sounds() { return Get(Core::SoundToggleKey, 1); }
bool StoredSettings::Music() { return Get(Core::MusicToggleKey, 1); }
void StoredSettings::ToggleSwipe(bool on) { Toggle(Core::SwipeToggleKey, 0, on, SwipeSettingToggled); }
void StoredSettings::ToggleSounds(bool on) { Toggle(Core::SoundToggleKey, 1, on, SoundSettingToggled); }
void StoredSettings::ToggleMusic(bool on) { Toggle(Core::MusicToggleKey, 1, on, MusicSettingToggled); }

}  // namespace Corvane::KeldarFootball
