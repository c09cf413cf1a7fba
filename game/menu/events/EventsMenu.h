#pragma once

#include <set>

#include "game/menu/app/MenuEntry.h"

namespace Corvane::KeldarFootball {

/// The menu entry for the events screen, which lists all modes except the quick match and the club career.
class EventsMenu final : public MenuEntry {
public:
    EventsMenu();

    Routine OnMenuStart() override;
    int NewItemCount() override;
    void Open(bool skipOverview) override;

    /// Whether a mode was already complete when the menu was loaded. If it has been completed since then, its tile
    /// moves to the end with an animation.
    bool WasComplete(const MenuMode& mode) const { return completedModes.contains(&mode); }

private:
    std::set<const MenuMode*> completedModes;
};

}  // namespace Corvane::KeldarFootball
