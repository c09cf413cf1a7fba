#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

class StoredSettings {
public:
    static bool Swipe();  ///< true for swipe controls, false for buttons
    static bool Sounds();
    static bool Music();
    static void ToggleSwipe(bool on);
    static void ToggleSounds(bool on);
    static void ToggleMusic(bool on);

    static Event<bool> SwipeSettingToggled, SoundSettingToggled, MusicSettingToggled;
};

}  // namespace Corvane::KeldarFootball
