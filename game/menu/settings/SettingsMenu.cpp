// The menu entry for the settings.

#include "engine/device/Preferences.h"
#include "game/foundation/basics/Core.h"
#include "game/menu/app/MainMenu.h"

namespace Corvane::KeldarFootball {

namespace {

class SettingsMenu final : public MenuEntry {
public:
    SettingsMenu() { name = "settings", titleKey = "menu_settings", context = MenuContext::Settings; }
    int NewItemCount() override {
        return World::Get().GetService<Preferences>().GetInt(Core::SettingsSwipeNotifyKey) == 1;
    }
};

const Registration<MenuEntry, SettingsMenu> kSettingsMenu;

}  // namespace

}  // namespace Corvane::KeldarFootball
