#include "game/menu/events/EventsMenu.h"

#include "game/foundation/basics/Core.h"
#include "game/menu/app/MainMenu.h"
#include "game/menu/events/ModesUI.h"
#include "game/menu/pieces/CareerMode.h"

namespace Corvane::KeldarFootball {

namespace {
const Registration<MenuEntry, EventsMenu> kEventsMenu;
}

EventsMenu::EventsMenu() {
    name = "events", titleKey = "label_events";
    tipTextKey = "info_events", tipSeenSaveKey = Core::MainMenuTutorialEvents;
    context = MenuContext::Events;
}

Routine EventsMenu::OnMenuStart() {
    completedModes.clear();
    for (MenuMode* mode : Registry<MenuMode>::All()) {
        if (mode->IsComplete()) completedModes.insert(mode);
    }
    co_return;
}

/// The number of modes on the events screen that are newly unlocked or have new items.
int EventsMenu::NewItemCount() {
    if (!MainMenu::Instance()->IsHomeUnlocked()) return 0;
    return int(std::ranges::count_if(Registry<MenuMode>::All(), [&](MenuMode* mode) {
        return mode->backScreenName == name && (CareerMode::IsNew(*mode) || mode->NewItemCount() > 0);
    }));
}

/// Opens the events screen. If a mode was open before, scrolls to its tile.
void EventsMenu::Open(bool skipOverview) {
    const MenuMode* from = MainMenu::Instance()->CurrentMode();
    MenuEntry::Open(skipOverview);
    if (from) dynamic_cast<ModesUI&>(*Screen()).ScrollToMode(*from);
}

}  // namespace Corvane::KeldarFootball
